#pragma once
// A long grid of which only the cells in sight have a row object; those that scroll away are used
// again. It stands beside a GridLayout, one level below what its ScrollView moves:
//
//   <Object name="View"><ScrollView size="1240 600"/>
//     <Object name="Content"><Object name="Grid"><GridLayout cell="1240 118"/>
//       <DynamicGrid dynamicObject="social/PlayerRow"/></Object></Object></Object>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Enum.h"
#include "game/app/time/FrameSkipper.h"
#include "runtime/widgets/Widget.h"

class GridLayout;
class JsonDictionary;
class ScrollView;

NAMED_ENUM(ProfileCellType, PLAYER = 0, INFO = 1)

// What a row shows.
struct IProfileCellData {
  virtual ~IProfileCellData() = default;
  virtual ProfileCellType cellType() const { return ProfileCellType::PLAYER; }
  virtual void LoadData(const JsonDictionary& /*data*/) {}
};

// The base of rows.
class DynamicGridObject : public Component {
 public:
  virtual void UpdateInfo(const IProfileCellData* /*item, or none*/) {}
};

// Unseen, as large as the whole list, so that the view scrolls over all of it.
class DynamicGridContainer : public Widget {
 public:
  DynamicGridContainer() { size = {1, 1}, pivot = {0, 1}; }
  void SetGridSize(Vec2 whole) { Owner()->SetScale(Vec3(whole, Owner()->Scale().z)); }
};

class DynamicGrid : public FrameSkipper {
 public:
  static void Describe(ClassTable<DynamicGrid>& t);
  DynamicGrid() { framesToSkip = 10; }  // a list that is flung wants 1

  std::string dynamicObject;                                         // the rows' template
  bool UpdateOnPanelChange = false, UpdateOnScrollBarChange = true;  // either: when the view moves

  using Item = std::shared_ptr<IProfileCellData>;
  const std::optional<std::vector<Item>>& dataInfo() const { return data_; }
  void SetDataInfo(std::vector<Item> items);
  void AddData(Item item);
  void ClearData();        // the cells stay
  void StartAt(int item);  // shows it in the middle, as far as the ends allow; after new data, 0
  void DestroyChildren();

  void MoveToStack(Object* row);
  Object* AddDynamicObject(Object* container);
  int removeObjs = 0, reuseObjs = 0, createdObjs = 0;  // rows, in the latest refresh

  void OnCreated() override;
  void UpdateLogic() override;

 private:
  void UpdateNow();
  void MatchContainers();
  void GoToStart();
  void Park(Object* container);
  bool IsInSight(const Object* container) const;
  DynamicGridContainer* gridContainer();

  Ref<GridLayout> mgrid;
  Ref<ScrollView> mdrag;
  Ref<DynamicGridContainer> container_;
  std::vector<Ref<Object>> reuseStack;
  std::optional<std::vector<Item>> data_;
  bool updateNow = false, updateContiners = true;
  int start_ = 0;
};
