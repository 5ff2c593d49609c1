#pragma once
// The windows that are open, whichever queue brought them, if any: the latest lies on top.
//
// What lies above what, by the depths of the templates' panels:
//
//    600  the bars of a screen          1600  the coin that pays for taps meanwhile
//    700  banners                       2000  coins on their way to the purse
//    900  toasts                        3100  the store's sheet for payments
//    990  the darkness behind a window  5000  the staff's console
//   1000  windows, one every 40
//   1500  the loading screen
#include <vector>

class Object;

namespace WindowStack {
enum class Through { Queue, Camera, Nothing };
void Open(Object* window, Through way);            // raises it and switches it on
void OpenInTurn(Object* window, bool isAskedFor);  // from the queue; goes for what opens with it

std::vector<Object*> FromTop();
Object* WindowOf(const Object* part);  // none when it stands in the scene itself
bool IsBesideQueue(const Object* window);
bool IsAskedFor(const Object* window);      // by a tap, and not in the place of another
bool IsStrip(const Object* window);         // it comes and goes by itself; taps pass through it
bool TakesTheScreen(const Object* window);  // what merely slides in is in nobody's way
}  // namespace WindowStack
