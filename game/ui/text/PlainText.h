#pragma once
// What other players wrote: names, mottos, messages. In a label it shows as it was written, even if
// it looks like markup, and may stand in the middle of a text that has some.
//
//   label->SetText("<color=#fff799>" + PlainText(member.name) + ":</color> " + PlainText(line));
#include <string>
#include <string_view>

std::string PlainText(std::string_view words);
