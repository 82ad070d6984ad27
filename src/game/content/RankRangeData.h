/*
 * Ties a span of ranks to the id of an image, all read from one row of a table.
 */
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct RankRangeData {
    int id = 0;
    int rankRangeMin = 0, rankRangeMax = 0;
    int imageId = 0;

    void LoadData(const TSVRow& row) {
        row.Read(
            {{"id", id}, {"rank_range_min", rankRangeMin}, {"rank_range_max", rankRangeMax}, {"image_id", imageId}});
    }
};

}
