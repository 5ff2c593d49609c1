#pragma once
// Ends that come from outside. A closed terminal, a logout and a display that goes away end the
// game as its window's cross does: everybody is told, what is under way is paid, and all is saved.

namespace Farewell {
// From now on; call it when the window is open, as the display's library is there then.
void Prepare();
bool IsAsked();  // the terminal has gone: end soon
}  // namespace Farewell
