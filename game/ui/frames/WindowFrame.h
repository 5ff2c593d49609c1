#pragma once
// What all windows have in common. A window's template stands on one of the family in
// templates/frames (each tells its parts), and its class fills it:
//
//   <Object name="GiftWindow" base="frames/Reward"><GiftWindow/></Object>
//
//   void GiftWindow::OnEnabled() {
//     auto* frame = Get<WindowFrame>();
//     frame->Show("A GIFT", "From your club", {{"COLLECT", [this] { Collect(); }}});
//     frame->SetAmount(gift.coins);
//   }
//
//   Notice      a few words, perhaps a picture, up to three buttons; for a class without a template
//   Reward      a prize in the light, counted up
//   Offer       goods, a sticker, a timer and a price
//   List        tabs above rows
//   FullScreen  a place of its own, with a way back
//   Plain       the bare box, for everything else
//
// It opens by being switched on, as the queues do, and closes by being switched off, at once and by
// whomever: what is seen leaving is an afterimage. A part that a frame lacks is passed over.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class WindowFrame : public Component {
 public:
  static void Describe(ClassTable<WindowFrame>& t);

  float growsFrom = 0.8f;   // its size when it comes
  float besidePicture = 0;  // how far text and buttons move aside for a picture
  float reach = 0;          // its width with all that stands beside the box; 0: the box's
  bool shades = true;       // darkens the scene itself when no queue does
  Event onDismissed;        // by its close button or the back key, after it has closed
  Event onClosed;           // in whatever way

  // --- what it says
  struct Choice {
    std::string text;
    std::function<void()> work = {};
    bool closes = true;  // before the work, which may thus open the window anew
  };
  void Show(const std::string& title, const std::string& text, std::vector<Choice> choices,
            std::function<void()> dismissed = {});
  void SetChoices(std::vector<Choice> choices);  // the first is the green one
  void SetTitle(const std::string& title) { Write("Title", title); }
  void SetText(const std::string& text) { Write("Text", text); }
  void Write(std::string_view part, const std::string& text);  // without a text the part hides
  void SetPicture(const std::string& picture);
  void SetAmount(const Decimal& amount);
  // Coins fly from the amount into the purse, above the part Bank, while `grant` pays them. It
  // closes when they have landed: the next window would cover them, and autospin would turn the
  // reels below. Called again, it closes at once.
  void PayAndClose(const std::function<void()>& grant);
  void FlyCoins();  // for a window with an end of its own

  // --- lists
  // `chosen` hears of the first tab at once, and of each that the player picks.
  void SetTabs(const std::vector<std::string>& names, std::function<void(int)> chosen,
               int first = 0);
  // From the top; without rows it shows `nothing`. Rows are used again: fill all of each.
  void ShowRows(int count, std::function<void(Object* row, int index)> fill,
                const std::string& nothing = {});

  // --- one of three states; it opens in the last
  void Wait(const std::string& text = {});         // only the way out can be tapped meanwhile
  void ShowNothing(const std::string& text = {});  // instead of the part Content
  void ShowContent();
  bool IsWaiting() const;

  // --- the end
  void Close() { SetActive(false); }
  void Dismiss();
  void Choose(int index);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  void SetSize(float size);  // 1: as large as it stays
  Object* Part(std::string_view name) const;
  void Switch(std::string_view part, bool on);
  void SetState(std::string_view state);
  void PlacePicture();

  std::vector<Choice> choices_;
  std::function<void()> dismissed_;
  RoutineHandle closing_;
  float size_ = 1;
  Vec2 seenIn_;  // the player's window
  bool madeRoom_ = false;
};
