// Checks what the game ships, read by the game itself. A fault names file, line and column.
#pragma once

#include "EngineTest.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TSVData.h"

#include <regex>

namespace tests {

using namespace game;

class ShippedContent : public EngineTest {
protected:
    ShippedContent() : EngineTest({"assets", "build/assets"}) {
        GameDataHolder::Init();
        loadFaults.swap(Faults());
    }
    void TearDown() override {
        for (const std::string& fault : Faults()) ADD_FAILURE() << fault;
    }

    std::vector<std::string> loadFaults;  // ShippedTextsTest tells them

    // Calls check(record, row, position) for each row of a table.
    template<class T, class Check> static int Each(const std::string& table, Check check, int header = 1) {
        const auto data = TSVData::GetDataFromTSVFile("Raw/" + table, header, header + 1);
        for (int i = 0; data && i < data->Count(); ++i) {
            T record;
            record.LoadData((*data)[i]);
            check(record, (*data)[i], i);
        }
        return data ? data->Count() : 0;
    }

    static void Rule(const TSVRow& row, std::string_view column, bool holds, const std::string& problem = "is wrong") {
        if (!holds) row.Report(column, "'" + std::string(row.GetText(column)) + "' " + problem);
    }

    // The column leads to this text, which is given so many arguments.
    static void Text(const TSVRow& row, std::string_view column, const std::string& id, int arguments = 0) {
        static const std::regex place("\\{(\\d+)\\}");
        if (!StringManager::Has(id)) return row.Report(column, "there is no text '" + id + "'");
        const std::string text = StringManager::Get(id);
        for (std::sregex_iterator found(text.begin(), text.end(), place), end; found != end; ++found)
            if (std::stoi((*found)[1]) >= arguments) row.Report(column, "'" + id + "' has a place that nobody fills");
    }
};

}
