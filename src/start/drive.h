// The game played line by line from standard input, without a window. See `help` in drive.cpp for the commands.
#pragma once

#include <iosfwd>

namespace mirewell {

class Game;

// Answers each command with one line, "error ..." when it could not be done. Gives the exit status.
int drive(Game& game, std::istream& commands, std::ostream& answers);

}  // namespace mirewell
