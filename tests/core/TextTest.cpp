#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>

#include "core/Random.h"
#include "core/Text.h"

namespace {

TEST(Text, FormatsNumbersByPattern) {
  struct {
    const char *value, *pattern, *text;
  } cases[] = {
      {"1234567", "#,##0", "1,234,567"},
      {"999", "#,##0", "999"},
      {"0", "#,##0", "0"},
      {"-1234.5", "#,##0", "-1,235"},
      {"0.5", "#,##0", "1"},
      {"-0.4", "#,##0", "0"},
      {"999999.5", "#,##0", "1,000,000"},
      {"79228162514264337593543950335", "#,##0", "79,228,162,514,264,337,593,543,950,335"},
      {"1234567", "##,##0", "1,234,567"},
      {"1234567", "##,###", "1,234,567"},
      {"0", "#,##", ""},
      {"1234", "##,##", "1,234"},
      {"1234.56", "##,##.##", "1,234.56"},
      {"1234.5", "##,##0.###", "1,234.5"},
      {"+5", "+#,##0", "+5"},
      {"0", "###", ""},
      {"12.6", "###.", "13"},
      {"12.345", "###.##", "12.35"},
      {"0.5", "#.##", ".5"},
      {"1.50", "0.##", "1.5"},
      {"2", "0.##", "2"},
      {"2.04", "0.#", "2"},
      {"2.5", "##.00", "2.50"},
      {"1234.5", "$#,##0.00", "$1,234.50"},
      {"12", "$##", "$12"},
      {"7", "00", "07"},
      {"123", "00", "123"},
      {"5", "#,0000", "0,005"},
      {"1234.5", "n0", "1,235"},
      {"1234.56", "N1", "1,234.6"},
      {"1234", "N", "1,234.00"},
      {"59.944", "F2", "59.94"},
      {"7", "D2", "07"},
      {"-1234.5", "c", "-$1,234.50"},
      {"0.256", "0%", "26%"},
      {"0.256", "p1", "25.6%"},
      {"1234567", "0,,.0M", "1.2M"},
      {"3", "0.0x", "3.0x"},
      {"5", "0;(0);none", "5"},
      {"-5", "0;(0);none", "(5)"},
      {"-0.2", "0;(0);none", "none"},
      {"5", "'#'0\\0", "#50"},
      {"1.50", "", "1.50"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(FormatNumber(*Decimal::Parse(c.value), c.pattern), c.text)
        << c.value << " by " << c.pattern;
  }
}

TEST(Text, PlacesValues) {
  EXPECT_EQ(Format("{0:#,##0} of {1}", {12345, "all"}), "12,345 of all");
  EXPECT_EQ(Format("{0:00}:{1:00}", {5, 7.0f}), "05:07");
  EXPECT_EQ(Format("{{{0}}} {2} {x} { }", {1.50_d}), "{1.50} {2} {x} { }");
  EXPECT_EQ(Format("{0} {1} {2}", {true, 0.1f, 1e30}), "True 0.1 1e+30");
  EXPECT_EQ(Format("{", {}), "{");
}

TEST(Text, WritesTheShortestFloatsThatReadBack) {
  EXPECT_EQ(Str(0.1f, ' ', 0.1, ' ', -0.0f, ' ', 5.0f, ' ', 100000.0f), "0.1 0.1 0 5 100000");
  EXPECT_EQ(Str(3e10f, ' ', 0.00005f, ' ', 1e20, ' ', 1e-7f), "30000000000 0.00005 1e+20 1e-07");
  Random random(3);
  for (int i = 0; i < 50000; ++i) {
    float value;
    std::uint32_t bits = random.Bits();
    std::memcpy(&value, &bits, sizeof value);
    if (value - value != 0) continue;  // not finite
    EXPECT_EQ(ParseFloat(Str(value)), value) << bits;
    double precise = random.NextDouble() * value;
    EXPECT_EQ(std::strtod(Str(precise).c_str(), nullptr), precise);
  }
}

TEST(Text, ReadsWholeNumbersOnly) {
  EXPECT_EQ(ParseInt(" -12 "), -12);
  EXPECT_EQ(ParseInt("+12"), 12);
  for (const char* text : {"", "+", "+-1", "1.5", "12a", "2147483648"}) {
    EXPECT_FALSE(ParseInt(text)) << text;
  }
  EXPECT_EQ(ParseFloat("-.5"), -0.5f);
  for (const char* text : {"", "nan", "inf", "1e99", "1,5"}) EXPECT_FALSE(ParseFloat(text)) << text;
  EXPECT_EQ(ParseBool("True"), true);
  EXPECT_EQ(ParseBool("0"), false);
  EXPECT_FALSE(ParseBool("2"));
}

TEST(Text, PartsAndJoins) {
  EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string_view>{"a", "", "b", ""}));
  EXPECT_EQ(Join({"a", "", "b"}, ", "), "a, , b");
  EXPECT_EQ(Replace("aaaa", "aa", "b"), "bb");
  EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
  EXPECT_TRUE(EqualsIgnoreCase("True", "tRUE"));
  EXPECT_EQ(ToUpper("piñata, äé, 6 ÷ 2, ß"), "PIÑATA, ÄÉ, 6 ÷ 2, ß");
}

}  // namespace
