#pragma once
// Ends that come from outside. A closed terminal, a logout and a display that goes away end the
// game as closing its window does: everybody is told, what is under way is paid, and all is saved.

namespace Farewell {
// Call it once the window is open, as that brings the display's library.
void Prepare();
bool IsAsked();  // the terminal has gone: end soon
}  // namespace Farewell
