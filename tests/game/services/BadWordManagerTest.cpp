/*
 * Checks that a bad word gives way to one asterisk for each letter, not each byte: seven for the
 * German word. Latin and Cyrillic words must stand whole, whereas a Korean one is found inside
 * longer text.
 */
#include "game/services/BadWordManager.h"
#include "EngineTest.h"

namespace tests {

class BadWordManagerTest : public EngineTest {
protected:
    BadWordManagerTest() : EngineTest({"assets"}) {}
};

TEST_F(BadWordManagerTest, OnlyWholeWordsOfAnAlphabetAreReplaced) {
    const std::pair<const char*, const char*> names[] = {
        {"Hunter 12", "Hunter 12"},   {"Shitake Bitcher", "Shitake Bitcher"},
        {"Old SHIT_7", "Old ****_7"}, {"Scheiße", "*******"},
        {"сукА 1", "**** 1"},         {"나는개새끼다", "나는***다"},
        {"puta-puta", "****-****"},   {"", ""}};
    for (const auto& [name, clean] : names) EXPECT_EQ(game::BadWordManager::Replace(name), clean);
}

}
