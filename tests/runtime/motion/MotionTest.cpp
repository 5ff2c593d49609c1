/*
 * Gives Lamp's fields and calls the names by which clips and templates reach them.
 */
#include "tests/runtime/motion/MotionTest.h"

REGISTER_COMPONENT(Lamp, Component)
void Lamp::Describe(ClassTable<Lamp>& t) {
  t.Field("alpha", &Lamp::alpha).Field("colour", &Lamp::colour).Field("level", &Lamp::level);
  t.Field("lit", &Lamp::lit).Field("word", &Lamp::word);
  t.Call("Ring", &Lamp::Ring).Call("Take", &Lamp::Take);
}
