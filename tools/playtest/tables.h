// The tables that docs/ shows of the players' diaries.
#pragma once

#include "../report.h"
#include "diary.h"

namespace mirewell {

struct Players {
  Diaries typical, hurried, refilling;  // 45 minutes a day, but for those in a hurry
  int days() const { return typical.front().days(); }
};

using Tables = std::vector<std::pair<std::string, Table>>;  // with the names by which the docs ask for them

Tables tablesOf(const Players& players);
Tables rearTablesOf(const Players& players);
Table conditionsTable(const Players& players);                                // plan.cpp
Table roadTable(const Players& players, const std::string& onlyFigure = "");  // plan.cpp
Table rearRoadTable(const Players& players);                                  // plan.cpp
Table refillTable(const Players& players);                                    // refills.cpp
Table refillersTable(const Players& players);                                 // refills.cpp
Table rearStrengthTable();                                                    // strength.cpp
Table strengthTable();                                                        // strength.cpp

}  // namespace mirewell
