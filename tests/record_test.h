// Checks a record's field list without naming its fields: each gets a value of its own, and all must come back from the
// save file and from the cloud copy.
#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "core/master_data.h"
#include "engine/json.h"

namespace mirewell {

// Fills a record's fields, or reads out what they hold. Flags and bounded numbers have few values to choose from, so
// that only several rounds tell all of them apart.
class FieldProbe final : public Fields {
 public:
  static constexpr int rounds = 12;

  FieldProbe(Names names, bool filling, int round = 0) : names_(names), filling_(filling), round_(round) {}
  std::map<std::string, std::string> values;  // by the field's path
  std::vector<std::string> repeated;          // names that an object has twice

 private:
  bool reading() const override { return filling_; }
  bool cloud() const override { return names_ == Names::Cloud; }
  bool enter(const char* name, const char* cloudName) override {
    const char* key = cloud() ? cloudName : name;
    if (!key) return false;
    path_.back() = key;
    if (seen_[path()]++) repeated.push_back(path());
    return true;
  }
  void value(bool& v) override { visited(v, bit()); }
  void value(int32_t& v) override { visited(v, bit() ? 1000000 + count_ : 0); }
  void value(int64_t& v) override { visited(v, bit() ? (int64_t{1} << 40) + count_ : 0); }
  void value(float& v) override { visited(v, bit() ? 1000.25f + static_cast<float>(count_) : 0); }
  void value(double& v) override { visited(v, bit() ? 1000000.125 + count_ : 0); }
  // Looks like a stored time, since some texts must be one. The name of an enum's member stays such a name.
  void value(std::string& v) override {
    for (const auto& names : {attributeNames, roleNames, reachNames}) {
      if (v == names[0]) return visited(v, std::string(names[bit()]));
    }
    char text[32];
    std::snprintf(text, sizeof text, "2026-01-31 %02d:%02d:%02d", count_ / 3600 % 24, count_ / 60 % 60, count_ % 60);
    visited(v, std::string(text));
  }
  void beginObject() override { path_.emplace_back(); }
  void endObject() override { path_.pop_back(); }
  size_t beginList(size_t size) override {
    path_.emplace_back();
    return filling_ ? std::max<size_t>(size, 2) : size;
  }
  void item(size_t index) override { path_.back() = std::to_string(index); }
  void endList() override { path_.pop_back(); }

  template <class T>
  void visited(T& v, T own) {
    if (filling_) v = own;
    values[path()] = toJson(v);
    ++count_;
  }
  bool bit() const { return (count_ + 1) >> round_ & 1; }
  std::string path() const {
    std::string text;
    for (const std::string& part : path_) text += "/" + part;
    return text;
  }

  Names names_;
  bool filling_;
  int round_;
  int count_ = 0;
  std::vector<std::string> path_;
  std::map<std::string, int> seen_;
};

// Writes and reads a record in both forms. Fails when a value gets lost, or when two fields share a name or a value.
template <class Record>
void expectEveryFieldSurvives() {
  for (const Names names : {Names::Device, Names::Cloud}) {
    SCOPED_TRACE(names == Names::Cloud ? "in the cloud copy" : "on the device");
    std::map<std::string, std::string> history;
    for (int round = 0; round < FieldProbe::rounds; ++round) {
      Record record{};
      FieldProbe(names, true, round).visit(record);
      const std::string text = toJson(record, names);
      Record read{};
      fromJson(text, read, names);
      ASSERT_EQ(toJson(read, names), text);

      FieldProbe found(names, false);
      found.visit(read);
      ASSERT_EQ(found.repeated, std::vector<std::string>{});
      for (const auto& [field, value] : found.values) history[field] += value + " ";
    }
    std::map<std::string, std::string> owners;
    for (const auto& [field, values] : history) {
      const auto [owner, first] = owners.emplace(values, field);
      EXPECT_TRUE(first) << owner->second << " and " << field << " are one value";
    }
  }
}

}  // namespace mirewell
