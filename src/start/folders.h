// Where the game finds its own files.
#pragma once

#include <string>

namespace mirewell {

std::string gameFolder();   // holds art/, data/ and scenes/
std::string soundFolder();  // the recordings that the build has made

}  // namespace mirewell
