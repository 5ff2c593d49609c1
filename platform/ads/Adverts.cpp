/*
 * Runs the adverts that AdNetwork puts on the screen. Advert::Run dresses the template, starts the
 * reels beside itself and counts the seconds; it only raises isOver_ and wasWatched_, which
 * AdNetwork polls before it destroys the object. BannerAdvert has no end: it changes its subject
 * in a loop and takes its place again in every late frame. Both draw their subjects from one
 * shared turn.
 */
#include "platform/ads/Adverts.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

constexpr float kVideoSeconds = 6, kInterstitialSeconds = 5, kSkipAfter = 2, kLagSeconds = 4;
constexpr float kBannerSeconds = 30;
constexpr int kCellsOfAReel = 7;
constexpr float kCellHeight = 250;

// Each has its turn at the front.
std::vector<AdSubject> NextSubjects() {
  static std::size_t turn = 0;
  std::vector<AdSubject> subjects = AdNetwork::Subjects();
  // With three subjects and turn at 4, 4 % 3 = 1 brings the second to the front. The check for
  // empty also keeps the remainder from dividing by zero.
  if (!subjects.empty()) std::ranges::rotate(subjects, subjects.begin() + turn++ % subjects.size());
  return subjects;
}

// A template names its parts after the pictures that they show.
void Dress(Object* advert, const AdSubject& subject) {
  // Inactive parts count as well, since Run dresses the advert before it switches the film on.
  for (Sprite* sprite : advert->GetAllBelow<Sprite>(Inactive::Include)) {
    const std::string& name = sprite->Name();
    if (name == "Background" || name == "Logo" || name == "Sign" || name == "Hero")
      sprite->SetPicture(Str(subject.art, "/", ToLower(name)));
    else if (name == "Tint")
      sprite->colour = subject.colour;
  }
  // Unlike the pictures, this one is required: a template without a "Slogan" label would crash
  // here.
  advert->FindBelow("Slogan")->Get<Label>()->SetText(subject.slogan);
}

}  // namespace

REGISTER_COMPONENT(Advert, Component)
void Advert::Describe(ClassTable<Advert>& t) {
  t.Call("Skip", &Advert::Skip).Call("Tap", &Advert::Tap);
}

void Advert::Play(AdFormat format, AdFault fault) {
  showing_ = this;
  Start(Run(format, fault));
}

// Does nothing while the button is hidden. It leaves wasWatched_ alone, so a skipped video brings
// no reward.
void Advert::Skip() { isOver_ |= Part("Skip")->IsOn(); }

void Advert::Tap() {
  Tween::PunchScale(Part("Reels"), {0.06f, 0.06f, 0}, 0.4f, 6);
  onTapped.Emit();
}

Routine Advert::Run(AdFormat format, AdFault fault) {
  bool isVideo = format == AdFormat::Rewarded;
  // Set before the lag, so a video can be skipped even while it seems to hang.
  Part("Skip")->SetActive(isVideo);
  if (fault == AdFault::Lags) co_await Seconds(kLagSeconds);

  std::vector<AdSubject> subjects = NextSubjects();
  if (!subjects.empty()) Dress(Owner(), subjects.front());
  Part("Film")->SetActive(true);
  Part("Clock")->SetActive(true);
  Part("Promise")->SetActive(isVideo);
  Start(SpinReels(subjects));

  float length = isVideo ? kVideoSeconds : kInterstitialSeconds;
  for (float played = 0; played < length; played += Time::Delta()) {
    // A video closes after 6 / 3 = 2 seconds, an interstitial after about 1.7. As wasWatched_
    // stays false, the video earns nothing.
    if (fault == AdFault::ClosesEarly && played > length / 3) isOver_ = true;
    if (played >= kSkipAfter) Part("Skip")->SetActive(true);
    // Rounded up, the clock starts at 6 for a video and shows 1 through the last second, never 0.
    Part("Clock/Left")->Get<Label>()->SetText(Str(static_cast<int>(std::ceil(length - played))));
    Part("Progress")->Get<Sprite>()->amount = played / length;
    co_await NextFrame();
  }
  // Reaching the end is the only way to count as watched.
  wasWatched_ = isOver_ = true;
}

Routine Advert::SpinReels(std::vector<AdSubject> subjects) {
  if (subjects.empty()) co_return;
  std::vector<Tween> runs;
  for (Object* reel : Part("Reels")->Children()) {
    Object* strip = reel->FindBelow("Strip");
    for (int cell = 0; cell < kCellsOfAReel; ++cell) {
      // The last cell, 6, gives (7 - 1 - 6) * n = 0 on every reel: the subject at the front, which
      // all reels land on. The cells before it differ by reel, as the step n is 1, 2, 3: cell 5
      // gives 1, 2 and 3. The second remainder, below, copes with fewer subjects than cells.
      std::size_t other = (kCellsOfAReel - 1 - cell) * (runs.size() + 1) % kCellsOfAReel;
      auto* sprite = Object::Make("Cell", strip)->Add<Sprite>();
      sprite->SetPicture(subjects[other % subjects.size()].art + "/hero");
      sprite->size = {210, 210};
      sprite->Owner()->SetPosition(Vec2{0, cell * kCellHeight});
    }
    // 1.6, 2.05 and 2.5 seconds: the reels stop from first to last, which the loop below relies
    // on.
    float seconds = 1.6f + 0.45f * static_cast<float>(runs.size());
    // (1 - 7) * 250 = -1500 brings the last cell, at 6 * 250, to where the first one was.
    runs.push_back(
        Tween::MoveY(strip, (1 - kCellsOfAReel) * kCellHeight, seconds).Ease(Ease::SineInOut));
  }
  for (std::size_t i = 0; i < runs.size(); ++i) {
    // All the reels are moving already; this only waits for each landing in turn.
    co_await Finished(runs[i]);
    Tween::PunchPosition(Part("Reels")->Children()[i], {0, -22, 0}, 0.3f, 6);
    Sound::Play(Str("reels/bonus-", i + 1));
  }
  Part("Win")->SetActive(true);
  Sound::Play("wins/medium-1");
}

REGISTER_COMPONENT(BannerAdvert, Component)
void BannerAdvert::Describe(ClassTable<BannerAdvert>& t) { t.Call("Tap", &BannerAdvert::Tap); }

void BannerAdvert::OnEnabled() {
  TakePlace();  // before it is seen for the first time
  Start(Rotate());
}

void BannerAdvert::TakePlace() {
  Rect seen = SceneView::Visible();
  float height = seen.height * AdNetwork::kBannerShare;
  Get<Sprite>()->size = {seen.width, height};
  // The position is the banner's centre, so it lies half a height below the upper edge: in a view
  // 1000 high the banner is 92 high and its centre 46 from the top.
  Owner()->SetPosition(Vec2{seen.Centre().x, seen.y + seen.height - height / 2});
}

Routine BannerAdvert::Rotate() {
  while (true) {
    std::vector<AdSubject> subjects = NextSubjects();
    if (!subjects.empty()) Dress(Owner(), subjects.front());
    Object* face = Owner()->Child("Face");
    face->SetActive(false);  // so that it comes in anew
    face->SetActive(true);
    co_await Seconds(kBannerSeconds);
  }
}

void BannerAdvert::Tap() {
  // Without this each tap would add another loop. The new one shows the next subject at once and
  // counts its thirty seconds afresh.
  StopAll();
  Start(Rotate());
  onTapped.Emit();
}
