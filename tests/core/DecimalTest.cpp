#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

#include "core/Decimal.h"
#include "core/Random.h"

namespace {

Decimal D(const char* text) { return Decimal::Parse(text).value(); }

template <class Work>
std::string TextOf(Work work) {
  try {
    return work().ToText();
  } catch (const std::overflow_error&) {
    return "too large";
  }
}

struct Row {
  const char *a, *b, *sum, *product, *quotient, *remainder;
};
const Row kRows[] = {
#include "DecimalTable.inc"
};

TEST(Decimal, AgreesWithFractions) {
  for (const Row& row : kRows) {
    SCOPED_TRACE(testing::Message() << row.a << " and " << row.b);
    Decimal a = D(row.a), b = D(row.b);
    EXPECT_EQ(a.ToText(), row.a);
    EXPECT_EQ(TextOf([&] { return a + b; }), row.sum);
    EXPECT_EQ(TextOf([&] { return b + a; }), row.sum);
    EXPECT_EQ(TextOf([&] { return a - -b; }), row.sum);
    EXPECT_EQ(TextOf([&] { return a * b; }), row.product);
    EXPECT_EQ(TextOf([&] { return a / b; }), row.quotient);
    EXPECT_EQ(TextOf([&] { return a % b; }), row.remainder);
  }
}

TEST(Decimal, KeepsItsScale) {
  EXPECT_EQ((1.50_d + 1).ToText(), "2.50");
  EXPECT_EQ((2.0_d * 1.50_d).ToText(), "3.000");
  EXPECT_EQ((1.5_d - 1.5_d).ToText(), "0.0");
  EXPECT_EQ((1_d / 4).ToText(), "0.25");
  EXPECT_EQ((1_d / 3).ToText(), "0.3333333333333333333333333333");
  EXPECT_EQ((20_d / 3).ToText(), "6.6666666666666666666666666667");
}

TEST(Decimal, WorksAtCompileTime) {
  static_assert(0.95_d * 100 + 5 == 100);
  static_assert(-1'000.50_d < -1000 && Decimal(true) == 1);
  static_assert((2.50_d).Scale() == 2 && (-2.50_d).Sign() == -1);
  static_assert(Decimal(std::numeric_limits<long long>::min()) + 1 == -9223372036854775807_d);
}

TEST(Decimal, ComparesByValue) {
  const Decimal ordered[] = {
      -Decimal::Max(),        -1.5_d,        -1, 0, 0.0000000000000000000000000001_d, 0.999_d, 1,
      10000000000000000000_d, Decimal::Max()};
  for (const Decimal& a : ordered) {
    for (const Decimal& b : ordered) {
      EXPECT_EQ(a <=> b, &a <=> &b) << a.ToText() << " and " << b.ToText();
    }
  }
  EXPECT_EQ(1.5_d, 1.50000000000000000000000000_d);
  EXPECT_EQ((1.5_d).Hash(), (1.50000000000000000000000000_d).Hash());
  EXPECT_EQ((0_d).Hash(), (0.00_d).Hash());
  EXPECT_EQ(-0.0_d, 0);
  EXPECT_EQ((-0.0_d).ToText(), "0.0");
}

TEST(Decimal, RoundsAsAsked) {
  struct {
    const char *value, *even, *away, *truncated, *floor, *ceiling;
  } cases[] = {
      {"2.5", "2", "3", "2", "2", "3"},
      {"3.5", "4", "4", "3", "3", "4"},
      {"-2.5", "-2", "-3", "-2", "-3", "-2"},
      {"-0.4", "0", "0", "0", "-1", "0"},
      {"7", "7", "7", "7", "7", "7"},
      {"2.5000000000000000000000000001", "3", "3", "2", "2", "3"},
  };
  for (const auto& c : cases) {
    Decimal value = D(c.value);
    EXPECT_EQ(value.Round().ToText(), c.even);
    EXPECT_EQ(value.Round(0, Rounding::AwayFromZero).ToText(), c.away);
    EXPECT_EQ(value.Truncate().ToText(), c.truncated);
    EXPECT_EQ(value.Floor().ToText(), c.floor);
    EXPECT_EQ(value.Ceiling().ToText(), c.ceiling);
  }
  EXPECT_EQ((1.005_d).Round(2).ToText(), "1.00");
  EXPECT_EQ((1.5_d).Round(2).ToText(), "1.5");
}

TEST(Decimal, ReadsTexts) {
  struct {
    const char *text, *value;
  } cases[] = {
      {" 1,234.50 ", "1234.50"},
      {"-.5", "-0.5"},
      {"+5.", "5"},
      {"1.5e3", "1500"},
      {"1.50E-3", "0.00150"},
      {"-0", "0"},
      {"1e-400", "0.0000000000000000000000000000"},
      {"0e99999999999", "0"},
      {"79228162514264337593543950335", "79228162514264337593543950335"},
      // Beyond 29 digits, half to even.
      {"7.92281625142643375935439503355", "7.922816251426433759354395034"},
      {"0.12345678901234567890123456785", "0.1234567890123456789012345678"},
      {"0.12345678901234567890123456785000000000000000000000000000000000000001",
       "0.1234567890123456789012345679"},
      {"0.12345678901234567890123456775", "0.1234567890123456789012345678"},
  };
  for (const auto& c : cases) {
    auto value = Decimal::Parse(c.text);
    ASSERT_TRUE(value) << c.text;
    EXPECT_EQ(value->ToText(), c.value) << c.text;
  }
  const std::string bad[] = {"",
                             " ",
                             "-",
                             ".",
                             "e5",
                             "1e",
                             "1e+-5",
                             "--1",
                             "1 2",
                             "1.2.3",
                             ",1",
                             "1,",
                             "abc",
                             "0x10",
                             "1e29",
                             "79228162514264337593543950336",
                             "1e99999999999",
                             std::string(1'000'000, '9'),
                             std::string(1'000'000, '0') + "x",
                             std::string("1\0", 2)};
  for (const std::string& text : bad) {
    EXPECT_FALSE(Decimal::Parse(text)) << text.substr(0, 40);
  }
  EXPECT_EQ(Decimal::Parse("0." + std::string(1'000'000, '0') + "1"), 0_d);
}

TEST(Decimal, ConvertsFloatsByTheirSignificantDigits) {
  EXPECT_EQ(Decimal(0.1f).ToText(), "0.1");
  EXPECT_EQ(Decimal(0.1 + 0.2).ToText(), "0.3");
  EXPECT_EQ(Decimal(16777216.0f).ToText(), "16777220");
  EXPECT_EQ(Decimal(-1234.5678f).ToText(), "-1234.568");
  EXPECT_EQ(Decimal(9999999.5).ToText(), "9999999.5");
  EXPECT_EQ(Decimal(0.99999999f).ToText(), "1");
  EXPECT_EQ(Decimal(1e-40).ToText(), "0");
  EXPECT_EQ(Decimal(-0.0).ToText(), "0");
  EXPECT_EQ(Decimal(7.9e28f).ToText(), "79000000000000000000000000000");
  EXPECT_THROW(Decimal(1e29), std::overflow_error);
  EXPECT_THROW(Decimal{std::numeric_limits<float>::quiet_NaN()}, std::overflow_error);

  Random random(5);
  for (int i = 0; i < 20000; ++i) {  // whatever has 15 digits comes back
    Decimal value = Decimal(random.Next()) * (random.Next() % 400000);
    Decimal scaled = value * Decimal::FromParts(1, 0, random.Next(2) == 0, random.Next(14));
    EXPECT_EQ(Decimal(scaled.ToDouble()), scaled) << scaled.ToText();
  }
}

TEST(Decimal, RefusesWhatDoesNotFit) {
  EXPECT_THROW(Decimal::Max() + 1, std::overflow_error);
  EXPECT_THROW(Decimal::Max() * 2, std::overflow_error);
  EXPECT_THROW(Decimal::Max() / 0.1_d, std::overflow_error);
  EXPECT_THROW(1_d / 0, std::domain_error);
  EXPECT_THROW(1_d % 0, std::domain_error);
  EXPECT_THROW((2147483648_d).ToInt(), std::overflow_error);
  EXPECT_THROW((9223372036854775808_d).ToInt64(), std::overflow_error);
  EXPECT_EQ((-2147483648.9_d).ToInt(), std::numeric_limits<int>::min());
  EXPECT_EQ((-9223372036854775808_d).ToInt64(), std::numeric_limits<std::int64_t>::min());
}

}  // namespace
