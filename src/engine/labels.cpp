/*
 * Finds objects by id, starting from a given one, and either fills them or hands them out. present
 * only reports an id that does not fit and goes on with the next label, while part and missingPart
 * report and then throw.
 */
#include "engine/labels.h"

#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {
namespace {

std::string report(Object& within, const std::string& id) {
  const std::string fault = "<" + within.id() + "> finds no fitting \"" + id + "\"";
  within.world().report({fault});
  return fault;
}

bool write(Object& object, const std::string& value) {
  if (auto* picture = object.get<Picture>()) {
    picture->set(value);
    return true;
  }
  auto* text = object.get<Button>() ? object.findComponent<Text>() : object.get<Text>();
  if (text) text->set(value);
  return text != nullptr;
}

}  // namespace

void present(Object& within, std::initializer_list<Label> labels) {
  for (const auto& [id, value] : labels) {
    Object* object = nearest(within, id);
    const bool* shown = std::get_if<bool>(&value);
    // A missing object goes to the other branch even for a flag, where the test for null comes
    // first. std::get thus only ever meets a text.
    if (object && shown) {
      object->show(*shown);
    } else if (!object || !write(*object, std::get<std::string>(value))) {
      report(within, id);
    }
  }
}

Object& part(Object& within, const std::string& id) {
  Object* object = nearest(within, id);
  if (!object) missingPart(within, id);
  return *object;
}

void missingPart(Object& within, const std::string& id) { throw std::logic_error(report(within, id)); }

}  // namespace mirewell
