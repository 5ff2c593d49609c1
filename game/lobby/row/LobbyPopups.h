#pragma once
// Why a machine can't be played yet.
#include <string>

#include "runtime/scene/Component.h"

class MachinePopup : public Component {
 public:
  std::string machineName;  // set before it is shown

 protected:
  std::string Title() const;
};

class DownloadInProgressWindow : public MachinePopup {
 public:
  void OnEnabled() override;
};

class MachineComingSoonWindow : public MachinePopup {
 public:
  void OnEnabled() override;
};

// The VIP level is too low; the machine may be for sale.
class VipLockedMachine : public MachinePopup {
 public:
  void OnEnabled() override;
};
