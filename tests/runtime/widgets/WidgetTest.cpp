#include <gtest/gtest.h>
TEST(W, X) {}
