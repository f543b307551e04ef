#include "display/people.h"

#include <filesystem>
#include <pugixml.hpp>
#include <stdexcept>

#include "display/portrait.h"

namespace mirewell {
namespace {

constexpr const char* fightPoses[] = {"walk", "step", "strike", "heal", "fall"};

}  // namespace

struct People::Sheet {
  pugi::xml_document document;
};

People::People(std::string folder) : folder_(std::move(folder)), mask_(std::make_unique<Mask>()) {
  if (!std::filesystem::exists(folder_)) return;
  for (const auto& file : std::filesystem::directory_iterator(folder_)) {
    const std::string key = file.path().stem();
    if (file.path().extension() != ".xml" || key == "shared") continue;
    pictures_["stand_" + key] = {key, Kind::Stand, ""};
    pictures_["stand_" + key + "_blink"] = {key, Kind::Stand, "blink"};
    pictures_["face_" + key] = {key, Kind::Face, ""};
    pictures_["figure_" + key] = {key, Kind::Figure, "idle"};
    for (const std::string pose : fightPoses) pictures_["figure_" + key + "_" + pose] = {key, Kind::Figure, pose};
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
  std::unique_ptr<Sheet>& sheet = sheets_[key];
  if (sheet) return *sheet;
  auto read = std::make_unique<Sheet>();
  const std::string path = folder_ + "/" + key + ".xml";
  const auto result = read->document.load_file(path.c_str());
  if (!result) throw std::runtime_error(path + ": " + result.description());
  return *(sheet = std::move(read));
}

Surface People::draw(const std::string& name, int width, int height) {
  const Entry& picture = pictures_.at(name);
  const pugi::xml_node person = sheet(picture.key).document.document_element();
  const pugi::xml_node shared = sheet("shared").document.document_element();
  Portrait portrait(*mask_, person, shared, size(name), width, height);
  if (picture.kind == Kind::Stand) portrait.stand(picture.pose == "blink");
  if (picture.kind == Kind::Face) portrait.face();
  if (picture.kind == Kind::Figure) portrait.figure(picture.pose);
  return portrait.take();
}

}  // namespace mirewell
