#pragma once
// Where things wait before they fall or slide in. A window taller than wide shows more above and
// below than the reference screen.
class Object;
class Tweener;

// The height at which a child of `parent` waits unseen that reaches this far down from its middle.
float AboveWindow(const Object* parent, float reach);
// Lets a TweenPosition that brings something up start out of sight; `reach` is the distance from
// its middle to its top.
void BeginBelowWindow(Tweener* rise, float reach);
