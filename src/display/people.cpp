/*
 * Turns a folder of XML sheets into named pictures. The constructor lists people by file name
 * without reading their sheets; a sheet is parsed when draw() first needs it, and sheet() then
 * keeps it as long as the object lives. A costume has no file of its own: sheet() copies the sheet
 * it is like, and dress() changes that copy. Whether a key means a costume is looked up in
 * pictures_, so the names must be entered before such a sheet is asked for.
 */
#include "display/people.h"

#include <filesystem>
#include <pugixml.hpp>
#include <stdexcept>
#include <string_view>

#include "display/portrait.h"

namespace mirewell {
namespace {

constexpr const char* fightPoses[] = {"walk", "step", "strike", "heal", "fall"};

// A node is only a handle, so changes made through this copy reach the document. Attributes that
// `from` does not mention keep their value.
void takeAttributes(pugi::xml_node node, const pugi::xml_node& from) {
  for (const pugi::xml_attribute given : from.attributes()) {
    pugi::xml_attribute own = node.attribute(given.name());
    (own ? own : node.append_attribute(given.name())).set_value(given.value());
  }
}

// A costume's layers replace the person's own of the same name. Of a pose it replaces only the attributes it gives.
void dress(pugi::xml_node person, const pugi::xml_node& costume) {
  takeAttributes(person, costume);
  // All removals come before the first copy. A costume with two hair layers thus keeps both, where
  // removing just before each copy would throw the first one out again.
  for (const pugi::xml_node layer : costume.children()) {
    while (layer.name() != std::string_view("pose") && person.remove_child(layer.name())) continue;
  }
  for (const pugi::xml_node layer : costume.children()) {
    const pugi::xml_node pose = person.find_child_by_attribute("pose", "name", layer.attribute("name").value());
    if (pose) {
      takeAttributes(pose, layer);
    } else {
      person.append_copy(layer);
    }
  }
}

}  // namespace

struct People::Sheet {
  pugi::xml_document document;
};

People::People(std::string folder) : folder_(std::move(folder)), mask_(std::make_unique<Mask>()) {
  if (!std::filesystem::exists(folder_)) return;
  for (const auto& file : std::filesystem::directory_iterator(folder_)) {
    const std::string key = file.path().stem();
    if (file.path().extension() != ".xml" || key == "shared" || key == "costumes") continue;
    pictures_["stand_" + key] = {key, Kind::Stand, ""};
    pictures_["stand_" + key + "_blink"] = {key, Kind::Stand, "blink"};
    pictures_["face_" + key] = {key, Kind::Face, ""};
    pictures_["figure_" + key] = {key, Kind::Figure, "idle"};
    for (const std::string pose : fightPoses) pictures_["figure_" + key + "_" + pose] = {key, Kind::Figure, pose};
  }
  addCostumes();
}

void People::addCostumes() {
  // The names of costumes stand inside the file, so it is read at once. If the folder exists but
  // costumes.xml cannot be read, the constructor throws.
  for (const pugi::xml_node costume : sheet("costumes").document.document_element().children("costume")) {
    const std::string key = costume.attribute("name").value();
    pictures_["skin_" + key] = {key, Kind::Stand, ""};
    pictures_["skin_" + key + "_blink"] = {key, Kind::Stand, "blink"};
    pictures_["face_" + key] = {key, Kind::Face, ""};
  }
}

People::~People() = default;

std::vector<std::string> People::names() const {
  std::vector<std::string> all;
  for (const auto& [name, picture] : pictures_) all.push_back(name);
  return all;
}

Vec People::size(const std::string& name) const {
  const Kind kind = pictures_.at(name).kind;
  return kind == Kind::Stand ? Portrait::standSize : kind == Kind::Face ? Portrait::faceSize : Portrait::figureSize;
}

const People::Sheet& People::sheet(const std::string& key) {
  // The reference outlives the nested calls below, because an unordered_map does not move its
  // values when it grows. After a failed read it stays null, and the next call tries again.
  std::unique_ptr<Sheet>& known = sheets_[key];
  if (known) return *known;
  auto read = std::make_unique<Sheet>();
  if (pictures_.contains("skin_" + key)) {
    const pugi::xml_node costume =
        sheet("costumes").document.document_element().find_child_by_attribute("name", key.c_str());
    // A deep copy, so that dressing leaves the original person as it was. `like` may also name
    // another costume, which is then dressed first.
    read->document.reset(sheet(costume.attribute("like").value()).document);
    dress(read->document.document_element(), costume);
  } else {
    const std::string path = folder_ + "/" + key + ".xml";
    const auto result = read->document.load_file(path.c_str());
    if (!result) throw std::runtime_error(path + ": " + result.description());
  }
  return *(known = std::move(read));
}

Surface People::draw(const std::string& name, int width, int height) {
  const Entry& picture = pictures_.at(name);
  // Both nodes point into sheets held on the heap, so reading the second cannot invalidate the
  // first.
  const pugi::xml_node person = sheet(picture.key).document.document_element();
  const pugi::xml_node shared = sheet("shared").document.document_element();
  Portrait portrait(*mask_, person, shared, size(name), width, height);
  if (picture.kind == Kind::Stand) portrait.stand(picture.pose == "blink");
  if (picture.kind == Kind::Face) portrait.face();
  if (picture.kind == Kind::Figure) portrait.figure(picture.pose);
  return portrait.take();
}

}  // namespace mirewell
