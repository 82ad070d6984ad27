// Tables of the older form: their third line names the columns, and each row begins with its number. The tuning values
// are downloaded with it.
#pragma once

#include "engine/web/Web.h"

namespace authors {

using namespace engine;

class TSVLoader {
public:
    struct Entry {
        std::string name, value;
    };
    struct Row {
        int ID = 0;
        std::vector<Entry> entries;

        std::string GetString(std::string_view entryName) const;  // in any case of letters; "0" when there is none
        int GetInt(std::string_view entryName) const;             // 0 for what is no number
        float GetFloat(std::string_view entryName) const;
        int GetValuesCount(std::string_view entryName, char splitChar) const;
        // The nearest when there is none at this place.
        std::string GetStringFromSplit(std::string_view entryName, int index, char splitChar) const;
        int GetIntFromSplit(std::string_view entryName, int index, char splitChar) const;
        float GetFloatFromSplit(std::string_view entryName, int index, char splitChar) const;
        std::vector<int> GetInts(std::string_view entryName, char splitChar) const;
        std::vector<float> GetFloats(std::string_view entryName, char splitChar) const;
        int GetContenetVersion() const { return GetInt("content_ver"); }
    };
    static std::vector<Row> LoadFile(std::string_view text);
    static std::vector<Row> LoadFromFile(const std::string& fileName);       // the kept copy, else the game's
    static std::vector<Row> LoadFromResources(const std::string& fileName);  // the game's, which is kept from then on

    // Keeps what comes in the program's folder, "values.tsv" as values.txt. {0} in the address stands for the id.
    Answer<WebAnswer> LoadFromWWW(const std::string& url, const std::string& id, const std::string& fileName);

private:
    Sequence LoadURL(Answer<WebAnswer> answer, std::string url, std::string fileName);
    bool isLoading = false;
};

}
