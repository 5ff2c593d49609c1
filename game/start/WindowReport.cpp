// Eyes for a script that plays in a real window (tools/window.sh): whenever the file that
// $SKARNHOLT_REPORT names is missing, the game writes into it what it shows and where to tap.
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "core/Slot.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/player/Player.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

namespace {

const char* const reportFile = std::getenv("SKARNHOLT_REPORT");

void Report(std::ostream& out) {
  auto* curtain = Scenes::Find<TransitionUI>();
  bool covered = Scenes::Find<MainSceneLoaderWindow>() || (curtain && curtain->IsActivated());
  out << "scene " << (covered ? "Curtain" : Scenes::Loaded().back()->Name()) << "\n";
  out << "frame " << Time::Frame() << "\n";
  out << "size " << SceneView::Size().x << " " << SceneView::Size().y << "\n";
  out << "drawing " << Art::Drawing() << "\n";
  out << "spins " << Player::Instance().properties.paid_spins.ToText() << "\n";
  out << "coins " << Player::Instance().credits().ToText() << "\n";
  if (covered) return;
  for (Widget* widget : Scenes::FindAll<Widget>()) {
    auto at = widget->CatchesPointer() ? SceneView::PlaceToTap(widget->Owner()) : std::nullopt;
    if (!at || !Rect{0, 0, SceneView::Size().x, SceneView::Size().y}.Contains(*at)) continue;
    out << "tap " << static_cast<int>(at->x) << " " << static_cast<int>(at->y) << " "
        << widget->Owner()->Path() << "\n";
  }
}

void ReportIfAsked() {
  if (Scenes::Loaded().empty() || std::filesystem::exists(reportFile)) return;
  std::string draft = std::string(reportFile) + ".draft";
  std::ofstream out(draft);
  Report(out);
  out.close();
  std::filesystem::rename(draft, reportFile);
}

}  // namespace

FILL_SLOTS {
  if (reportFile) Frame::At(Frame::Phase::Late, ReportIfAsked);
}
