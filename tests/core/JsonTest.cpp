#include <gtest/gtest.h>

#include "core/Json.h"

namespace {

using Kind = Json::Kind;

Json MustParse(std::string_view text) {
  std::string error;
  Json value = Json::Parse(text, &error);
  EXPECT_EQ(error, "") << text;
  return value;
}

TEST(Json, KeepsTheNumberRulesOfStoredRecords) {
  const struct {
    const char* text;
    Kind kind;
    const char* written;
  } cases[] = {
      {"12", Kind::Int, "12"},
      {"-2147483648", Kind::Int, "-2147483648"},
      {"2147483648", Kind::Decimal, "2147483648"},
      {"-79228162514264337593543950335", Kind::Decimal, "-79228162514264337593543950335"},
      {"79228162514264337593543950336", Kind::Float, "7.9228163e+28"},
      {"0.1", Kind::Float, "0.1"},
      {"16777217.0", Kind::Float, "16777216"},
      {"1e3", Kind::Float, "1000"},
      {"1e-60", Kind::Float, "0"},
      {"3.4028235e38", Kind::Float, "3.4028235e+38"},
  };
  for (const auto& c : cases) {
    Json value = MustParse(c.text);
    EXPECT_EQ(value.GetKind(), c.kind) << c.text;
    EXPECT_EQ(value.Write(), c.written);
  }
}

TEST(Json, WritesWhatItRead) {
  const char* text =
      R"({"z":[1,[],{}],"a":{"text":"quote \" slash \\ tab \t \u0001 é 🎰"},"":null,"b":[true,false,0.25]})";
  EXPECT_EQ(MustParse(text).Write(), text);
  EXPECT_EQ(MustParse(R"("\u00e9\ud83c\udfb0\/\u0000")").AsText(), std::string("é🎰/\0", 8));
  EXPECT_EQ(MustParse("\xEF\xBB\xBF [1, {\"a\": []}] ").WritePretty(),
            "[\n  1,\n  {\n    \"a\": []\n  }\n]");
}

TEST(Json, LastOfRepeatedKeysCountsInTheFirstPlace) {
  EXPECT_EQ(MustParse(R"({"a":1,"b":2,"a":3,"c":4,"b":5})").Write(), R"({"a":3,"b":5,"c":4})");

  // A large map takes another way.
  std::string text = "{", expected = "{";
  for (int i = 0; i < 100; i++) {
    text += "\"a\":-1,\"" + std::to_string(i) + "\":" + std::to_string(i) + ",";
    expected +=
        (i == 1 ? "" : ",") + std::string("\"") + std::to_string(i) + "\":" + std::to_string(i);
    if (i == 0) expected = "{\"a\":7,\"0\":0,";
  }
  EXPECT_EQ(MustParse(text + "\"a\":7}").Write(), expected + "}");
}

TEST(Json, RefusesBadDocumentsWithTheirPlace) {
  for (std::string_view text : std::initializer_list<std::string_view>{"",
                                                                       " ",
                                                                       "{",
                                                                       "[1,]",
                                                                       "{\"a\"}",
                                                                       "{a:1}",
                                                                       "[1] 2",
                                                                       "\"a",
                                                                       "\"\\ud800\"",
                                                                       "01",
                                                                       "1e999",
                                                                       "nan",
                                                                       "[1e39]",
                                                                       "\"a\nb\"",
                                                                       "tru",
                                                                       {"[1]\0[2]", 7}}) {
    std::string error;
    EXPECT_TRUE(Json::Parse(text, &error).IsNone());
    EXPECT_TRUE(error.starts_with("line ")) << text << ": " << error;
  }
  std::string error;
  Json::Parse("{\n  \"a\": 1,\n  \"b\" 2}", &error);
  EXPECT_TRUE(error.starts_with("line 3, column 7: ")) << error;
}

TEST(Json, RefusesTooLargeAndTooDeepDocuments) {
  std::string error;
  EXPECT_TRUE(Json::Parse(std::string(3'000'000, '['), &error).IsNone());
  EXPECT_NE(error.find("too deep"), error.npos) << error;
  const std::string deepest = std::string(200, '[') + std::string(200, ']');
  EXPECT_EQ(MustParse(deepest).Write(), deepest);
  EXPECT_TRUE(Json::Parse("[1,2,3]", &error, {.bytes = 6}).IsNone());
  EXPECT_NE(error.find("too large"), error.npos) << error;
}

TEST(Json, ReadsConvertOrFallBack) {
  const Json map = MustParse(
      R"({"int":7,"text":"12","float":12.0,"half":12.5,"big":5000000000,"no":null,"yes":true,
          "word":"abc","True":"True","list":[1],"huge":1e30})");
  const struct {
    const char* key;
    int asInt;
    float asFloat;
    const char* asText;
    bool asBool;
  } cases[] = {
      {"int", 7, 7, "7", true},
      {"text", 12, 12, "12", true},
      {"float", 12, 12, "12", true},
      {"half", 12, 12.5, "12.5", true},
      {"big", -1, 5e9, "5000000000", true},
      {"no", -1, -1, "none", true},
      {"yes", 1, 1, "True", true},
      {"word", -1, -1, "abc", true},
      {"True", -1, -1, "True", true},
      {"list", -1, -1, "none", true},
      {"missing", -1, -1, "none", true},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(map[c.key].AsInt(-1), c.asInt) << c.key;
    EXPECT_EQ(map[c.key].AsFloat(-1), c.asFloat) << c.key;
    EXPECT_EQ(map[c.key].AsText("none"), c.asText) << c.key;
    EXPECT_EQ(map[c.key].AsBool(true), c.asBool) << c.key;
  }
  EXPECT_EQ(map["big"].AsDecimal(), Decimal(5'000'000'000));
  EXPECT_EQ(map["huge"].AsDecimal(3), Decimal(3));
  EXPECT_TRUE(map["list"][5]["x"].IsNone());
}

TEST(Json, IsBuiltAndChangedInPlace) {
  Json record;
  record.Set("coins", 3'000'000'000).Set("ignored", 1);  // a number becomes a map
  record.Set("coins", Decimal(5));
  record.Set("items", Json::MakeList({1, "two", nullptr})).Add(2.5);
  record.Set("gone", true);
  EXPECT_TRUE(record.Remove("gone"));
  EXPECT_FALSE(record.Remove("gone"));
  EXPECT_EQ(record.Write(), R"({"coins":5,"items":[1,"two",null,2.5]})");
  EXPECT_EQ(record, MustParse(record.Write()));  // 5 is equal, whether Decimal or int
  EXPECT_NE(record, Json::MakeMap({{"coins", 5}}));
}

}  // namespace

TEST(JsonEditing, MergeJoinsMapsAllTheWayDownAndReplacesTheRest) {
  struct {
    const char *base, *over, *joined;
  } cases[] = {
      {R"({"a":{"x":1,"y":2},"b":1})", R"({"c":3,"a":{"y":5}})",
       R"({"a":{"x":1,"y":5},"b":1,"c":3})"},
      {R"({"a":[1,2]})", R"({"a":[3]})", R"({"a":[3]})"},
      {R"({"a":{"x":1},"b":2})", R"({"a":7,"b":{"y":1}})", R"({"a":7,"b":{"y":1}})"},
      {R"({"a":1})", "{}", R"({"a":1})"},
      {"null", R"({"a":1})", R"({"a":1})"},
  };
  for (const auto& [base, over, joined] : cases) {
    Json json = Json::Parse(base);
    json.Merge(Json::Parse(over));
    EXPECT_EQ(json.Write(), joined);
  }
}

TEST(JsonEditing, ADocumentCanTakeInItsOwnPart) {
  Json json = Json::Parse(R"({"data":{"list":[["a text that is too long to lie in place"]]}})");
  json.Merge(json["data"]);
  EXPECT_EQ(json["list"], json["data"]["list"]);
  json = json["data"];
  json = json["list"];
  json = std::move(json.EditItems()[0]);
  EXPECT_EQ(json.Write(), R"(["a text that is too long to lie in place"])");
}
