// Records to JSON text and back, through their field lists.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>

#include "engine/fields.h"

namespace mirewell {

enum class Names { Device, Cloud };

// A text that is no JSON, or whose values do not fit the record.
struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string writeJson(const std::function<void(Fields&)>& walk, Names names);
void readJson(const std::string& text, const std::function<void(Fields&)>& walk, Names names);

// Reads what our own people wrote: a field that nobody asks for is a fault too. Faults name the file, row and field.
void readStrictly(const std::string& file, const std::string& text, const std::function<void(Fields&)>& walk);

// For testers. A path is "party.members.2.level"; in a list `*` is every entry, and a word those that hold this text.
std::string jsonAt(const std::string& text, const std::string& path);
std::string withJsonAt(const std::string& text, const std::string& path, const std::string& value);

template <class T>
std::string toJson(const T& record, Names names = Names::Device) {
  return writeJson([&](Fields& f) { f.visit(const_cast<T&>(record)); }, names);  // writing changes nothing
}

// Fills `record`; throws JsonError and may leave it half filled when the text is bad, so read into a fresh one.
template <class T>
void fromJson(const std::string& text, T& record, Names names = Names::Device) {
  readJson(
      text, [&](Fields& f) { f.visit(record); }, names);
}

}  // namespace mirewell
