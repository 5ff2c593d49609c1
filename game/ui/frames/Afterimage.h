#pragma once
// Lets something that was just switched off be seen leaving: a lifeless copy of its pictures and
// texts fades while it shrinks or grows to `scale`. The thing itself is gone at once, so nothing
// has to wait for it, and it may come back in the same frame.
class Object;

void LeaveAfterimage(Object* gone, float scale);
