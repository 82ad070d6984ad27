// Settings across runs, writes that fail or are cut off at any point, and damaged files.
#include "EngineTest.h"

#include "engine/core/SafeFile.h"
#include "engine/core/Settings.h"

#include <set>

namespace tests {

class SettingsTest : public EngineTest {
protected:
    SettingsTest() {
        setup.folder = folder / "kept";
        Restart();
    }
    static Settings& Kept() { return global<Settings>(); }
    static bool HasLogged(std::string_view part) {
        const auto& lines = global<Log>().lines;
        return std::any_of(lines.begin(), lines.end(),
                           [&](const std::string& line) { return line.find(part) != std::string::npos; });
    }
    static std::string ReadFile(const std::string& file) {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    static void Write(const std::string& file, const std::string& content) {
        std::ofstream(file, std::ios::binary) << content;
    }

    const std::string file = folder / "kept/settings.json";
};

TEST_F(SettingsTest, ValuesOfEachKindComeBackAfterARestart) {
    const std::string odd = "quote \" line\n tab\t \x01 umlaut \xC3\xA4 cut \xE2\x82 \\";
    Kept().SetInt("int", -2147483647 - 1);
    Kept().SetFloat("float", 0.1f);
    Kept().SetFloat("whole float", 3);
    Kept().SetFloat("huge", 1e30f);
    Kept().SetText("text", odd);
    Kept().SetText("12", "12");
    Kept().SetInt("gone", 1);
    Kept().Remove("gone");
    Restart();
    EXPECT_EQ(Kept().GetInt("int"), -2147483647 - 1);
    EXPECT_EQ(Kept().GetFloat("float"), 0.1f);
    EXPECT_EQ(Kept().GetFloat("whole float"), 3);
    EXPECT_EQ(Kept().GetFloat("huge"), 1e30f);
    EXPECT_EQ(Kept().GetText("text"), odd);
    EXPECT_FALSE(Kept().Has("gone"));
    EXPECT_EQ(Kept().GetInt("12", 5), 5) << "a text is no number";
    EXPECT_EQ(Kept().GetText("int", "none"), "none");
    EXPECT_EQ(Kept().GetInt("whole float", 7), 7);
    EXPECT_EQ(Kept().GetFloat("int", 7), 7);

    Kept().Clear();
    Restart();
    EXPECT_FALSE(Kept().Has("int"));
    EXPECT_TRUE(Faults().empty());
}

TEST_F(SettingsTest, ChangesReachTheDiskWithoutAFlush) {
    Kept().SetInt("a", 1);
    Frames(30);
    EXPECT_FALSE(std::filesystem::exists(file));
    Frames(30);
    EXPECT_TRUE(ReadSafely(file).content);
    Kept().SetInt("a", 2);
    running->TellPause(true);
    EXPECT_NE(ReadSafely(file).content->find("\"a\": 2"), std::string::npos);
}

// A disk on which each operation can fail, or be the last one before the power goes. What was not synced is then lost.
struct Disk {
    explicit Disk(int operationsLeft, bool staysDown) {
        global<FileOperations>().before = [this, operationsLeft, staysDown](std::string_view operation,
                                                                            const std::string& name) mutable {
            if (isDown) throw std::runtime_error("stopped");
            if (operationsLeft-- == 0) {
                isDown = staysDown;
                throw std::runtime_error("failed");
            }
            if (operation == "write") unsynced.insert(name);
            if (operation == "sync") unsynced.erase(name);
            if (operation == "rename" && unsynced.erase(name)) unsynced.insert(name.substr(0, name.rfind('.')));
        };
    }
    ~Disk() {
        global<FileOperations>().before = nullptr;
        if (!isDown) return;
        for (const std::string& name : unsynced) std::filesystem::resize_file(name, 0);
    }
    std::set<std::string> unsynced;
    bool isDown = false;
};

TEST_F(SettingsTest, EachFileOperationMayFailOrBeTheLast) {
    const std::string old(3000, 'o'), fresh(5000, 'n');
    for (const bool staysDown : {false, true}) {
        int operation = 0;
        for (bool isWritten = false; !isWritten; ++operation) {
            ASSERT_LT(operation, 100);
            WriteSafely(file, old);
            {
                const Disk disk(operation, staysDown);
                try {
                    WriteSafely(file, fresh);
                    isWritten = true;
                } catch (const std::exception&) {}
            }
            const auto found = ReadSafely(file).content;
            ASSERT_TRUE(found) << operation;
            EXPECT_TRUE(*found == fresh || (*found == old && !isWritten)) << operation;
            WriteSafely(file, old);
            EXPECT_EQ(ReadSafely(file).content, old) << "what a stop left behind is not in the way";
        }
        EXPECT_GT(operation, 8);
    }
}

TEST_F(SettingsTest, AFailedSaveIsReportedAndTheOldStateStands) {
    Kept().SetInt("a", 1);
    Kept().Finish();
    {
        const Disk disk(0, false);
        Kept().SetInt("a", 2);
        Kept().Finish();
        EXPECT_FALSE(Kept().CanBeKept());
    }
    Frames(1);
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_NE(Faults()[0].find("settings are not saved"), std::string::npos);
    EXPECT_NE(ReadSafely(file).content->find("\"a\": 1"), std::string::npos);
    Frames(60);
    EXPECT_NE(ReadSafely(file).content->find("\"a\": 2"), std::string::npos) << "tried again later";
    EXPECT_TRUE(Kept().CanBeKept());
}

TEST_F(SettingsTest, AFullDiskIsNotTriedAtEachFrame) {
    Kept().SetInt("a", 1);
    int tries = 0;
    global<FileOperations>().before = [&](std::string_view /*operation*/, const std::string& /*name*/) {
        ++tries;
        throw std::runtime_error("full");
    };
    Frames(200);
    global<FileOperations>().before = nullptr;
    EXPECT_GT(tries, 1);
    EXPECT_LT(tries, 5);
}

TEST_F(SettingsTest, WhatIsNoNumberLeavesTheRestReadable) {
    Kept().SetInt("coins", 5);
    Kept().SetFloat("odd", std::numeric_limits<float>::infinity());
    Restart();
    EXPECT_EQ(Kept().GetInt("coins"), 5);
    EXPECT_EQ(Kept().GetFloat("odd", 7), 7);
    EXPECT_TRUE(Faults().empty());
}

TEST_F(SettingsTest, WhatIsThereButCantBeReadIsNotWrittenOver) {
    Kept().SetInt("coins", 1234);
    running.reset();
    std::filesystem::remove(file);
    std::filesystem::create_directory(file);  // as good as a file of somebody else
    Restart();
    EXPECT_FALSE(Kept().CanBeKept());
    Kept().SetInt("coins", 5);
    Kept().Finish();
    EXPECT_TRUE(std::filesystem::is_directory(file));
    EXPECT_NE(ReadFile(file + ".copy").find("1234"), std::string::npos);
}

TEST_F(SettingsTest, DamagedFilesGiveWayToTheirCopy) {
    Kept().SetText("name", "Ada");
    Kept().SetInt("coins", 1234);
    Restart();
    const std::string good = ReadFile(file);
    std::string flipped = good;
    flipped[good.find("1234") + 1] ^= 1;
    const std::string damages[] = {"",      good.substr(0, good.size() / 2), good.substr(0, good.size() - 1),
                                   flipped, std::string(good.size(), '\0'),  "{\"coins\": 9}"};
    int kept = 0;
    for (const std::string& damage : damages) {
        running.reset();
        Write(file, damage);
        Restart();
        EXPECT_EQ(Kept().GetInt("coins"), 1234);
        EXPECT_EQ(Kept().GetText("name"), "Ada");
        EXPECT_EQ(ReadFile(file + ".damaged" + (kept++ ? std::to_string(kept) : "")), damage);
        EXPECT_TRUE(HasLogged("settings.json is damaged"));
    }
    running.reset();
    std::filesystem::remove(file);
    Restart();
    EXPECT_EQ(Kept().GetInt("coins"), 1234);

    running.reset();
    Write(file, flipped);
    Write(file + ".copy", "");
    Restart();
    EXPECT_FALSE(Kept().Has("coins"));
    EXPECT_TRUE(HasLogged("there is no good copy"));
    EXPECT_EQ(ReadFile(Kept().LostFile()), flipped);
    Kept().SetInt("coins", 5);
    Restart();
    EXPECT_EQ(Kept().GetInt("coins"), 5);
}

}
