#pragma once
// Lets something that was just switched off be seen leaving: a lifeless copy of its pictures and
// texts fades while it shrinks or grows to `scale`. The thing itself is gone at once, so nothing
// has to wait for it, and it may come back in the same frame.
class Object;

// Over what lies around it with `above` 0 or more; else what comes next covers it.
void LeaveAfterimage(Object* gone, float scale, float seconds = 0.14f, int above = -1);
