// The only file that knows the JSON library.
#include "engine/json.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <span>
#include <sstream>
#include <utility>

namespace mirewell {
namespace {

// Streams the walk straight into the buffer, so the order of the record's fields is the order in
// the text. Nothing is held back or checked afterwards; each begin needs its end before text() is
// taken.
class JsonWriter final : public Fields {
 public:
  explicit JsonWriter(Names names) : names_(names) {}
  std::string text() const { return {buffer_.GetString(), buffer_.GetSize()}; }

 private:
  bool reading() const override { return false; }
  bool cloud() const override { return names_ == Names::Cloud; }
  bool enter(const char* name, const char* cloudName) override {
    const char* key = names_ == Names::Cloud ? cloudName : name;
    // A null name means that the field has no place in this set of names. No key has been written
    // by then, so no value may follow either.
    if (!key) return false;
    json_.Key(key);
    return true;
  }
  void value(bool& v) override { json_.Bool(v); }
  void value(int32_t& v) override { json_.Int(v); }
  void value(int64_t& v) override { json_.Int64(v); }
  void value(float& v) override { shortest(v); }
  void value(double& v) override { shortest(v); }
  void value(std::string& v) override { json_.String(v.data(), static_cast<rapidjson::SizeType>(v.size())); }
  void beginObject() override { json_.StartObject(); }
  void endObject() override { json_.EndObject(); }
  size_t beginList(size_t size) override {
    json_.StartArray();
    return size;
  }
  void item(size_t) override {}
  void endList() override { json_.EndArray(); }

  // The fewest digits that read back as the same number. JSON has no infinity: a broken number is stored as 0.
  template <class Real>
  void shortest(Real v) {
    if (!std::isfinite(v)) v = 0;
    // Ample for the shortest form, which for a double takes 24 characters at most, as in
    // -2.2250738585072014e-308.
    char digits[40];
    const auto end = std::to_chars(digits, digits + sizeof digits, v).ptr;
    // Written raw, because going through the library's double would spell the float 0.1 as
    // 0.10000000149011612.
    json_.RawValue(digits, static_cast<size_t>(end - digits), rapidjson::kNumberType);
  }

  Names names_;
  rapidjson::StringBuffer buffer_;
  rapidjson::Writer<rapidjson::StringBuffer> json_{buffer_};
};

// A fault that already says where it is.
struct Misfit : JsonError {
  using JsonError::JsonError;
};

// Reads by moving a cursor: enter and item point now_ at a value, and the value functions or a
// begin then take it. levels_ holds the objects and lists around the cursor and also serves as the
// path in error messages. A throw leaves the levels in place, so the path can still be told
// afterwards.
class JsonReader final : public Fields {
 public:
  // Only a pointer to the root is kept, so the document must outlive the reader.
  JsonReader(const rapidjson::Value& root, Names names, bool strict) : names_(names), strict_(strict), now_(&root) {}

  // Leaves out the innermost level, so the path ends at the object itself and not at the field
  // last found in it.
  std::string objectInHand() const { return place(levels_.empty() ? 0 : levels_.size() - 1); }

 private:
  // An object or list being read. Fields mostly come in the order they were written, so the search starts behind the
  // one found last.
  struct Level {
    const rapidjson::Value* value;
    // One past the member or entry found last. 0 means none yet, and place() then passes over this
    // level.
    rapidjson::SizeType next = 0;
    std::vector<bool> asked = {};  // by member, while reading strictly
  };

  bool reading() const override { return true; }
  bool cloud() const override { return names_ == Names::Cloud; }

  bool enter(const char* name, const char* cloudName) override {
    const char* key = names_ == Names::Cloud ? cloudName : name;
    if (!key) return false;
    Level& level = levels_.back();
    const auto count = level.value->MemberCount();
    const std::string_view wanted = key;
    // Goes once round all members, starting at next: with 3 members and next at 2 it tries 2, 0,
    // 1. An empty object never gets to the division by count.
    for (rapidjson::SizeType step = 0; step < count; ++step) {
      const auto at = (level.next + step) % count;
      const auto& member = level.value->MemberBegin()[at];
      if (std::string_view(member.name.GetString(), member.name.GetStringLength()) != wanted) continue;
      level.next = at + 1;
      // Marked before the test for null, so a null field counts as known even though it is
      // reported as absent.
      if (strict_) level.asked[at] = true;
      now_ = &member.value;
      return !now_->IsNull();
    }
    return false;
  }

  void value(bool& v) override {
    need(now_->IsBool(), "true or false");
    v = now_->GetBool();
  }
  void value(int32_t& v) override { v = whole<int32_t>(); }
  void value(int64_t& v) override { v = whole<int64_t>(); }
  void value(float& v) override {
    need(now_->IsNumber(), "a number");
    const double limit = std::numeric_limits<float>::max();
    // Converting a double beyond the range of float is undefined, so 1e300 becomes the largest
    // float instead.
    v = static_cast<float>(std::clamp(now_->GetDouble(), -limit, limit));
  }
  void value(double& v) override {
    need(now_->IsNumber(), "a number");
    v = now_->GetDouble();
  }
  void value(std::string& v) override {
    need(now_->IsString(), "a text");
    v.assign(now_->GetString(), now_->GetStringLength());
  }
  void beginObject() override {
    need(now_->IsObject(), "an object");
    // One mark for each member when strict, else none, so that endObject then finds nothing to
    // complain about.
    levels_.push_back({now_, 0, std::vector<bool>(strict_ ? now_->MemberCount() : 0)});
  }
  // Without marks endObject accepts whatever members were not asked for.
  void skipRest() override { levels_.back().asked.clear(); }
  void endObject() override {
    Level& level = levels_.back();
    if (const auto unasked = std::ranges::find(level.asked, false); unasked != level.asked.end()) {
      // Points the level at the first member nobody asked for, so that the message names it, as in
      // "loot" "glod" is not known.
      level.next = static_cast<rapidjson::SizeType>(unasked - level.asked.begin()) + 1;
      need(false, "known");
    }
    levels_.pop_back();
  }
  size_t beginList(size_t size) override {
    need(now_->IsArray(), "a list");
    // A size above 0 is a demand only while reading strictly. Otherwise the caller learns the true
    // number from the result and has to cope with it.
    if (strict_ && size > 0 && size != now_->Size()) {  // only an array has entries before it is read
      throw Misfit(place() + " must have exactly " + std::to_string(size) + " entries, not " +
                   std::to_string(now_->Size()));
    }
    levels_.push_back({now_});
    return now_->Size();
  }
  void item(size_t index) override {
    Level& level = levels_.back();
    // Counted from 1 for the messages: item(0) is "row 1". The entry itself is therefore at next -
    // 1.
    level.next = static_cast<rapidjson::SizeType>(index + 1);
    now_ = &(*level.value)[level.next - 1];
  }
  void endList() override { levels_.pop_back(); }

  template <class Int>
  Int whole() {
    need(now_->IsNumber(), "a number");
    constexpr auto lowest = std::numeric_limits<Int>::min();
    constexpr auto highest = std::numeric_limits<Int>::max();
    // Integers are taken without a detour through double, which would lose digits above 2^53. Too
    // large ones are clamped: 3000000000 read as int32_t gives 2147483647.
    if (now_->IsInt64()) return static_cast<Int>(std::clamp<int64_t>(now_->GetInt64(), lowest, highest));
    const double real = now_->GetDouble();
    // The highest int64_t rounds up to 2^63 as a double, which no longer fits the type, so
    // equality must be caught here as well. What passes both tests loses its fraction: 2.9 gives 2
    // and -2.9 gives -2.
    if (real >= static_cast<double>(highest)) return highest;
    if (real <= static_cast<double>(lowest)) return lowest;
    return static_cast<Int>(real);
  }
  void need(bool fits, const char* what) const {
    if (!fits) throw Misfit(place() + " is not " + what);
  }
  // "bosses" row 3 (Hydra) "loot" "gold"
  std::string place() const { return place(levels_.size()); }
  // Joins the current member or row of the first `depth` levels, outermost first. The innermost
  // one is the value in hand when depth is the full size.
  std::string place(size_t depth) const {
    std::string text;
    for (const auto& [value, next, asked] : std::span(levels_).first(depth)) {
      if (next == 0) continue;
      if (!text.empty()) text += ' ';
      text += value->IsArray() ? "row " + std::to_string(next) + labelOf((*value)[next - 1])
                               : '"' + std::string(value->MemberBegin()[next - 1].name.GetString()) + '"';
    }
    return text.empty() ? "the outermost value" : text;
  }
  static std::string labelOf(const rapidjson::Value& row) {
    // The key wins when a row has both. A row with neither as a text is known by its number alone.
    for (const char* field : {"key", "name"}) {
      if (!row.IsObject() || !row.HasMember(field) || !row[field].IsString()) continue;
      return " (" + std::string(row[field].GetString()) + ")";
    }
    return "";
  }

  Names names_;
  bool strict_;
  const rapidjson::Value* now_;
  std::vector<Level> levels_;
};

// The parser calls itself for every level, so a text of brackets alone could use up the stack.
void refuseDeepNesting(const std::string& text) {
  // The 65th bracket open at once is refused. Brackets inside texts do not count.
  constexpr int deepest = 64;
  int depth = 0;
  bool inText = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    if (letter == '\\') ++i;
    if (letter == '"') inText = !inText;
    if (!inText) depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    if (depth > deepest) throw JsonError("The text is nested too deeply.");
  }
}

rapidjson::Document parse(const std::string& text) {
  refuseDeepNesting(text);
  rapidjson::Document document;
  // Full precision makes decimals round to the nearest double, so numbers written by shortest()
  // come back the same. The parser copies the texts into the document, which therefore does not
  // depend on `text` afterwards.
  document.Parse<rapidjson::kParseFullPrecisionFlag>(text.data(), text.size());
  if (document.HasParseError()) {
    const size_t at = document.GetErrorOffset();
    const auto line = std::ranges::count(std::string_view(text).substr(0, at), '\n') + 1;
    throw JsonError(std::string(rapidjson::GetParseError_En(document.GetParseError())) + " At byte " +
                    std::to_string(at) + ", in line " + std::to_string(line) + ".");
  }
  return document;
}

std::string textOf(const rapidjson::Value& value) {
  rapidjson::StringBuffer buffer;
  rapidjson::Writer writer(buffer);
  value.Accept(writer);
  return buffer.GetString();
}

// Looks at the entry's own members only, and only at texts: the word 12 does not match a member
// with the number 12.
bool holdsText(const rapidjson::Value& entry, const std::string& text) {
  return entry.IsObject() &&
         std::any_of(entry.MemberBegin(), entry.MemberEnd(), [&](const auto& m) { return m.value == text.c_str(); });
}

// Takes one step down for each word, from all values found so far to those of their children that
// match. All results therefore lie at the same depth and none contains another, which lets
// withJsonAt replace them one after the other. The pointers lead into `root`.
std::vector<rapidjson::Value*> valuesAt(rapidjson::Value& root, const std::string& path) {
  std::vector<rapidjson::Value*> found{&root};
  std::istringstream words(path);
  for (std::string word; std::getline(words, word, '.');) {
    for (rapidjson::Value* value : std::exchange(found, {})) {
      // Asked first because the library's [] must not be used with a missing name.
      if (value->IsObject() && value->HasMember(word.c_str())) found.push_back(&(*value)[word.c_str()]);
      for (rapidjson::SizeType i = 0; value->IsArray() && i < value->Size(); ++i) {
        // One test for all three ways of choosing, so an entry that matches by number and by text
        // is still found once.
        if (word == "*" || word == std::to_string(i) || holdsText((*value)[i], word)) found.push_back(&(*value)[i]);
      }
    }
    // Values without a match drop out silently; it is a fault only when a word leaves none at all.
    if (found.empty()) throw JsonError("nothing is called \"" + word + "\" there");
  }
  return found;
}

}  // namespace

std::string writeJson(const std::function<void(Fields&)>& walk, Names names) {
  JsonWriter writer(names);
  walk(writer);
  return writer.text();
}

void readJson(const std::string& text, const std::function<void(Fields&)>& walk, Names names) {
  // A local of its own, since the reader points into it during the whole walk.
  const rapidjson::Document document = parse(text);
  JsonReader reader(document, names, false);
  walk(reader);
}

// Builds the message from the inside out: the reader or a field list says what is wrong, the inner
// catch adds the object where needed, and the outer one puts the file in front, for parse errors
// too. Exceptions of other types pass through as they are.
void readStrictly(const std::string& file, const std::string& text, const std::function<void(Fields&)>& walk) {
  try {
    const rapidjson::Document document = parse(text);
    JsonReader reader(document, Names::Device, true);
    try {
      walk(reader);
    } catch (const Misfit&) {
      // Already names its place, so it must not get a second one. This handler has to stand before
      // the one for its base, JsonError.
      throw;
    } catch (const JsonError& error) {  // thrown by a field list, which does not know its row
      throw JsonError(reader.objectInHand() + ": " + error.what());
    }
  } catch (const JsonError& error) {
    throw JsonError(file + ": " + error.what());
  }
}

std::string jsonAt(const std::string& text, const std::string& path) {
  rapidjson::Document document = parse(text);
  std::string all;
  // Several matches are separated by a blank. Texts keep their quotation marks.
  for (const rapidjson::Value* value : valuesAt(document, path)) all += (all.empty() ? "" : " ") + textOf(*value);
  return all;
}

std::string withJsonAt(const std::string& text, const std::string& path, const std::string& value) {
  rapidjson::Document document = parse(text);
  for (rapidjson::Value* place : valuesAt(document, path)) {
    // The old value decides how the new one is read: "12" put over a text stays the text "12",
    // while over the number 4 it becomes the number 12.
    if (place->IsString()) {
      place->SetString(value.c_str(), document.GetAllocator());
    } else {
      // A deep copy into this document's own memory, because the parsed value is gone at the end
      // of the statement.
      place->CopyFrom(parse(value), document.GetAllocator());
    }
  }
  return textOf(document);
}

}  // namespace mirewell
