#pragma once
// `./test --pictures FOLDER` (or $SKARNHOLT_PICTURES) leaves a picture of every scene, machine and
// window that a test passes through: "Knight.png", "Knight-SettingsWindow.png". A test does nothing
// for that. For a moment that is neither, it asks:
//
//   TakePicture("Knight-WildReels");
#include <string>

void TakePicture(const std::string& name);  // nothing unless pictures are wanted
