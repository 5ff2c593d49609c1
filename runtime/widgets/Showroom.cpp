#include "runtime/widgets/Showroom.h"

#include <algorithm>
#include <array>

#include "core/Random.h"
#include "core/Text.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Music.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Slider.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Showroom, Component)

void Showroom::Describe(ClassTable<Showroom>& t) {
  t.Field("list", &Showroom::list).Field("xp", &Showroom::xp);
  t.Field("balance", &Showroom::balance).Field("coin", &Showroom::coin);
  t.Field("title", &Showroom::title).Field("firstPage", &Showroom::firstPage);
  t.Call("Turn", &Showroom::Turn).Call("ShowPage", &Showroom::ShowPage);
  t.Call("Collect", &Showroom::Collect).Call("TakeVolume", &Showroom::TakeVolume);
  t.Call("GainExperience", &Showroom::GainExperience).Call("Earn", &Showroom::Earn);
}

void Showroom::OnStart() {
  FillList();
  CallEvery("GainExperience", 1, 1.5f);
  Music::Play("music/lobby-velvet-evening");
}

void Showroom::Turn(int pages) {
  std::vector<std::string> names{""};
  for (const std::string& path : Template::List("sample/pages")) {
    names.push_back(path.substr(path.rfind('/') + 1));
  }
  auto count = std::ssize(names);
  auto now = std::ranges::find(names, pageName_) - names.begin();
  ShowPage(names[((now + pages) % count + count) % count]);
}

void Showroom::ShowPage(const std::string& name) {
  if (firstTitle_.empty()) firstTitle_ = title->Text();
  if (page_) page_->DestroyNow();
  page_ = name.empty() ? nullptr : Template::Make(Str("sample/pages/", name), Owner());
  pageName_ = page_ ? name : "";
  firstPage->SetActive(!page_);
  title->SetText(page_ ? ToUpper(name) : firstTitle_);
}

void Showroom::FillList() {
  struct Player {
    const char* face;
    const char* name;
  };
  static constexpr std::array<Player, 8> kPlayers{{{"🦊", "Fredrik"},
                                                   {"🐻", "Bjarne"},
                                                   {"🦉", "Solveig"},
                                                   {"🐺", "Ulla"},
                                                   {"🦁", "Leo"},
                                                   {"🐼", "Mei"},
                                                   {"🦄", "Aurora"},
                                                   {"🐸", "Kvakk"}}};
  if (!list) return;
  list->Show(500, [](Object* row, int index) {
    const Player& player = kPlayers[index % kPlayers.size()];
    const char* rank = index == 0 ? "[ffd84d]" : index < 3 ? "[e8ecff]" : "[b9a2ee]";
    row->Child("Icon")->GetOrAdd<Label>()->SetText(player.face);
    row->Child("Icon")->Get<Label>()->SetFontSize(46);
    row->Child("Text")->Get<Label>()->SetText(Str(rank, index + 1, "[-]  ", player.name));
    row->Child("Value")->Get<Label>()->SetText(
        FormatNumber(Decimal(90000000L / (index + 3) / 1000 * 1000), "#,##0"));
  });
}

void Showroom::Collect() {
  if (!coin) return;
  Vec2 from = SceneView::ToWorld(Pointer::Position(), nullptr);
  Random& random = Random::Looks();
  Sound::Play("coins/shower", {.volume = 0.7f});
  constexpr int kCoins = 14;
  for (int i = 0; i < kCoins; ++i) {
    Object* flying = Object::Make("Flying", Owner());
    auto* sprite = flying->Add<Sprite>();
    sprite->SetPicture("ui/coin");
    sprite->size = {64, 64};
    sprite->depth = 50;
    flying->SetWorldPosition(from);
    Vec3 to = coin->WorldPosition();
    Vec3 side{from.x + random.Range(-240, 240), from.y + random.Range(-160, 200)};
    std::array<Vec3, 2> way{side, to};
    Tween::PathInWorld(flying, way, 0.9f)
        .Ease(Ease::SineInOut)
        .Delay(i * 0.04f)
        .OnComplete(this, [this, flying = Ref<Object>(flying)] {
          if (flying) flying->Destroy();
          Earn();
        });
    Tween::Turn(flying, random.Range(-540, 540), 1.4f);
  }
}

void Showroom::Earn() {
  coins_ += 12500;
  if (balance) balance->SetText(FormatNumber(Decimal(coins_), "#,##0"));
  if (!coin || Tween::IsMoving(coin)) return;
  Tween::PunchScale(coin, Vec3(0.25f, 0.25f), 0.25f, 6);
}

void Showroom::GainExperience() {
  if (!xp) return;
  if (xp->Value() >= 1)
    xp->Jump(0);
  else
    xp->SetValue(xp->Value() + 0.13f);
}

void Showroom::TakeVolume() {
  for (Slider* slider : Owner()->GetAllBelow<Slider>()) {
    Sound::SetVolume(SoundVolume::All, slider->Value());
  }
}
