// Where the game finds its own files: from where the program lies, so that the whole can be moved.
#pragma once

#include <string>

namespace mirewell {

std::string gameFolder();   // holds art/, data/ and scenes/
std::string soundFolder();  // the recordings that the build has made

}  // namespace mirewell
