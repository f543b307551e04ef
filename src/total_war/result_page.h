// The result of a battle: its total, the rank with what it has paid, and how near the next one was.
#pragma once

#include "engine/widgets.h"
#include "total_war/war_rewards.h"

namespace mirewell {

class ResultCanvasDirector : public Component {
 public:
  void show(const WarResult& result);
};
COMPONENT(ResultCanvasDirector);

// Fills the rows of total_war/rank_rewards.xml.
void showRankRewards(Rows& rows, int rank);

}  // namespace mirewell
