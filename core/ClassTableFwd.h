#pragma once
// Enough of core/ClassTable.h for a header that declares Describe.
template <class T>
class ClassTable;
class ClassInfo;
