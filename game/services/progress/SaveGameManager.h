#pragma once
// Carries a player to another device: one window shows the two codes of the account, another takes
// them and asks the server for that account. This manager says how either went.
#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class SaveGameManager : public SelfGeneratingSingleton<SaveGameManager> {
 public:
  static void Describe(ClassTable<SaveGameManager>& t);
  void OnCreated() override { Owner()->KeepAcrossLoads(); }

  static constexpr int LEVELUP_ADVICE = 30;
  static constexpr float DELAY_ADVICE = 4;  // seconds
  void showSaveProgressAdvice();            // after every level-up
  static void showNewProgressInfo();

  void AddObserverServerFail();  // until the server's next answer
  void AddObserverImport();

 private:
  Routine AdviseBetweenSpins();
  void ShowSaveWindow();
  void RemoveObserverServerFail();
  void OnServerFailed();
  void OnServerImportResponded();
  void OnServerImportFailed();
};
