// Badges for every hit, up to a cap, within a time limit.
#pragma once

#include "game/content/BasicMission.h"
#include "game/content/Difficulty.h"
#include "game/foundation/Constants.h"

namespace game {

struct ExterminationMission : BasicMission {
    Difficulty difficulty = Difficulty::Easy;
    int maxBadgeReward = 0;  // of one run
    int badgesBody = 0, badgesHead = 0, badgesBrain = 0, badgesHeart = 0, badgesLung = 0;

    void LoadData(const TSVRow& row) {
        LoadBaseData(row, MissionModes::Extermination);
        rewardID = Constants::EXTERMINATION_TOKEN_ID;
        row.Read({{"difficulty_level", difficulty},
                  {"badge_reward", maxBadgeReward},
                  {"badges_body", badgesBody},
                  {"badges_head", badgesHead},
                  {"badges_brain", badgesBrain},
                  {"badges_heart", badgesHeart},
                  {"badges_lung", badgesLung}});
        spawns.LoadWaves(row, true, 1);
    }

    int BadgesFor(HitBoxType organ) const {  // of a kill there
        switch (organ) {
        case HitBoxType::HeadShot: return badgesHead;
        case HitBoxType::BrainShot: return badgesBrain;
        case HitBoxType::HeartShot: return badgesHeart;
        case HitBoxType::LungShot: return badgesLung;
        default: return badgesBody;
        }
    }

    // One of this difficulty, not the one played last while there are others.
    static const ExterminationMission* Draw(Difficulty difficulty, int lastPlayed);
};

}
