#pragma once
// Facts that a template can show without code:  <Label/><DefaultDataBind Type="SUPPORT_ID"/>
#include <string>

#include "core/Enum.h"

NAMED_ENUM(DefaultDataType, NONE, SUPPORT_ID, VERSION, EMAIL, CLUB_BONUS_CREDITS, CLUB_LEVELUP,
           CLUB_BIGWIN)

namespace UIDataBinding {
std::string BindData(DefaultDataType type);
}
