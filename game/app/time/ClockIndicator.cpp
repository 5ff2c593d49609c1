/*
 * Refreshes the sign and its labels by polling DateTimeCheat in UpdateLogic, so a changed shift
 * shows at the next periodic turn without any notice.
 */
#include "game/app/time/ClockIndicator.h"

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/DateTimeCheat.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(ClockIndicator, FrameSkipper)
void ClockIndicator::Describe(ClassTable<ClockIndicator>& t) {
  t.Field("sign", &ClockIndicator::sign).Field("date", &ClockIndicator::date);
  t.Field("shift", &ClockIndicator::shift);
}

void ClockIndicator::OnCreated() {
  if (CompanyDevices::CompanyDevice())
    Owner()->KeepAcrossLoads();
  else
    Owner()->Destroy();
}

void ClockIndicator::UpdateLogic() {
  // Decimal keeps the part of a day that int division would drop: 129600 seconds reads "+1.5
  // Days".
  Decimal days = Decimal(DateTimeCheat::Seconds()) / 86400;
  sign->SetActive(!days.IsZero());
  date->SetText(DateTimeCheat::GetSimulatedDate());
  shift->SetText(FormatNumber(days, "+0.##;-0.##") + " Days");
}
