// Spoils a stored text as a faulty version of the game or a player with an editor might: wrong and unknown names, short
// lists, missing fields, negative and huge numbers. It stays JSON, so that it passes every checksum and parser.
#pragma once

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <array>
#include <string>
#include <vector>

#include "engine/random.h"

namespace mirewell {

class Spoiler {
 public:
  // Some spoil a few fields, so that the rest of the game stays in reach; others spoil many.
  explicit Spoiler(Random& chance) : chance_(chance), oneIn_(*chance.among(rarities)) {}

  std::string spoil(const std::string& name, const std::string& text) {
    document_.Parse(text.c_str());
    words_.clear();
    collectWords(document_);
    spoilWithin(document_, name);
    return textOf(document_);
  }
  // A line for each change, with the path that the driven game's `set` takes.
  const std::string& notes() const { return notes_; }

 private:
  using Value = rapidjson::Value;
  static constexpr std::array rarities{6, 20, 60};
  static constexpr std::array<int64_t, 11> numbers{
      0, -1, 1, 7, 101, 100'000, 2'000'000'000, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
  static constexpr std::array fractions{0.5, 1e-30, 1e30, -1e30};
  static constexpr std::array strangeWords{
      "", "x", "畑", "研究ポイント", "ユイナ", "0001-01-01 00:00:00", "9999-12-31 23:59:59"};

  static std::string textOf(const Value& value) {
    rapidjson::StringBuffer buffer;
    rapidjson::Writer writer(buffer);
    value.Accept(writer);
    return buffer.GetString();
  }

  void collectWords(const Value& value) {
    if (value.IsString()) words_.push_back(value.GetString());
    for (rapidjson::SizeType i = 0; value.IsArray() && i < value.Size(); ++i) collectWords(value[i]);
    if (!value.IsObject()) return;
    for (const auto& member : value.GetObject()) collectWords(member.value);
  }

  void spoilWithin(Value& value, const std::string& path) {
    if (value.IsObject()) {
      for (auto& member : value.GetObject()) {
        const std::string name = member.name.GetString();
        if (isSpoilt(name)) spoilOne(member.value, path + "." + name);
        spoilWithin(member.value, path + "." + name);
      }
    } else if (value.IsArray()) {
      for (rapidjson::SizeType i = 0; i < value.Size(); ++i) spoilWithin(value[i], path + "." + std::to_string(i));
    }
  }

  // Without its account no game gets past the login, and one unknown character has the whole record refused.
  bool isSpoilt(const std::string& field) {
    if (field.starts_with("gs2Account")) return false;
    return chance_.between(1, field == "characterName" ? oneIn_ * 40 : oneIn_) == 1;
  }

  void spoilOne(Value& value, const std::string& path) {
    auto& memory = document_.GetAllocator();
    if (value.IsObject() || (value.IsArray() && value.Empty())) return;
    if (value.IsArray()) {
      const int size = static_cast<int>(value.Size());
      value.PushBack(Value(*(value.Begin() + chance_.between(0, size - 1)), memory), memory);
      value.Erase(value.Begin(), value.Begin() + chance_.between(0, size));
      notes_ += "  " + path + " keeps its last " + std::to_string(value.Size()) + " entries, with one more copy\n";
      return;
    }
    if (chance_.between(1, 3000) == 1) {
      value.SetArray();  // a wrong type is beyond repair, and so it must be rare
    } else if (chance_.between(1, 10) == 1) {
      value.SetNull();
    } else if (value.IsBool()) {
      value.SetBool(!value.GetBool());
    } else if (value.IsString()) {
      value.SetString(chance_.between(0, 1) ? chance_.among(words_)->c_str() : *chance_.among(strangeWords), memory);
    } else if (chance_.between(1, 5) == 1) {
      value.SetDouble(*chance_.among(fractions));
    } else {
      value.SetInt64(*chance_.among(numbers));
    }
    notes_ += "  " + path + " " + textOf(value) + "\n";
  }

  Random& chance_;
  const int oneIn_;
  rapidjson::Document document_;
  std::vector<std::string> words_;  // all texts of the record: right names for the wrong places
  std::string notes_;
};

}  // namespace mirewell
