// A record's list of fields. The one list serves saving, loading, the cloud copy and master tables:
//
//   void fields(Fields& f, StaminaNewData& m) {
//     f("staminaCurrentValue", m.staminaCurrentValue, "sCV");  // name on the device, name in the cloud copy
//     f("gameSpeed", within(m.gameSpeed, 1, 20));              // brought back into its range when it is loaded
//   }
//
// Missing fields keep the value they have, so a struct's initialisers are its defaults. A field without a cloud name
// stays on the device.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

namespace mirewell {

// A number together with the range that loading brings it back into.
template <class T>
struct Within {
  T& value;
  T lowest, highest;
};
template <class T>
Within<T> within(T& value, std::type_identity_t<T> lowest, std::type_identity_t<T> highest) {
  return {value, lowest, highest};
}

// One walk over a record. What happens at each field (write it, read it) is up to the visitor behind it.
class Fields {
 public:
  virtual ~Fields() = default;

  template <class T>
  void operator()(const char* name, T& value, const char* cloudName = nullptr) {
    if (enter(name, cloudName)) visit(value);
  }
  template <class T>
  void operator()(const char* name, Within<T> bounded, const char* cloudName = nullptr) {
    (*this)(name, bounded.value, cloudName);
    if (reading()) bounded.value = std::clamp(bounded.value, bounded.lowest, bounded.highest);
  }

  // True while values flow into the record, for fields whose form in memory differs from the stored one.
  virtual bool reading() const = 0;
  // True when this walk is about the cloud copy.
  virtual bool cloud() const = 0;

  // Visits a value without a name, as the outermost one is.
  template <class T>
  void visit(T& value);
  // Visits an outermost object of which only one member matters.
  template <class T>
  void visitMember(const char* name, T& value) {
    beginObject();
    (*this)(name, value, name);
    skipRest();
    endObject();
  }

 protected:
  virtual bool enter(const char* name, const char* cloudName) = 0;  // false: nothing to do for this field
  virtual void value(bool&) = 0;
  virtual void value(int32_t&) = 0;
  virtual void value(int64_t&) = 0;
  virtual void value(float&) = 0;
  virtual void value(double&) = 0;
  virtual void value(std::string&) = 0;
  virtual void beginObject() = 0;
  virtual void endObject() = 0;
  virtual void skipRest() {}                  // the object's other members are somebody else's
  virtual size_t beginList(size_t size) = 0;  // takes the size in memory, gives the size to visit
  virtual void item(size_t index) = 0;
  virtual void endList() = 0;

 private:
  template <class List>
  void visitItems(List& list, size_t count) {
    for (size_t i = 0; i < count; ++i) {
      item(i);
      visit(list[i]);
    }
    endList();
  }
  template <class T>
  void visitList(std::vector<T>& list) {
    const size_t size = beginList(list.size());
    if (reading()) list.assign(size, T{});
    visitItems(list, size);
  }
  template <class T, size_t N>
  void visitList(std::array<T, N>& list) {
    visitItems(list, std::min(N, beginList(N)));
  }
};

template <class T>
void Fields::visit(T& v) {
  if constexpr (std::is_enum_v<T>) {
    auto number = static_cast<int32_t>(v);
    value(number);
    v = static_cast<T>(number);
  } else if constexpr (requires { value(v); }) {
    value(v);
  } else if constexpr (requires { visitList(v); }) {
    visitList(v);
  } else {
    beginObject();
    fields(*this, v);
    endObject();
  }
}

}  // namespace mirewell
