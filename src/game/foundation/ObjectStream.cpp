/*
 * Writes or checks the basic pieces of a stream with the same calls in both directions: Raw copies
 * a value out or in, Same appends fixed bytes or requires them at the read position. The first
 * mismatch clears isGood, after which reading stands still, so callers can go on and test once at
 * the end.
 */
#include "game/foundation/ObjectStream.h"

#include <cstring>

namespace game {

namespace {

std::string BytesOf(int number) {
    std::string bytes(sizeof number, 0);
    std::memcpy(bytes.data(), &number, sizeof number);
    return bytes;
}

}

std::string ObjectStream::Text(std::string_view text) { return char(text.size()) + std::string(text); }
std::string ObjectStream::ClassInfo(std::string_view name) {
    return Text(name) + (IsSystem(name) ? "" : BytesOf(library));
}

void ObjectStream::Start() {
    constexpr char header = 0, libraryRecord = 12;
    constexpr int rootObject = library + 1, noHeader = -1, majorVersion = 1, minorVersion = 0;
    Same({header});
    for (const int number : {rootObject, noHeader, majorVersion, minorVersion}) Number(number);
    Same({libraryRecord});
    Number(library);
    Same(Text("Vantor"));
}

void ObjectStream::Raw(void* data, std::size_t size) {
    if (!isReading) {
        bytes.append(static_cast<const char*>(data), size);
        return;
    }
    // The position never passes the end, so this subtraction can't wrap, whereas at + size could
    // for a huge size.
    isGood &= size <= bytes.size() - at;
    if (!isGood) return;
    std::memcpy(data, bytes.data() + at, size);
    at += size;
}

void ObjectStream::Same(std::string_view expected) {
    if (!isReading) bytes += expected;
    else if (isGood && bytes.compare(at, expected.size(), expected) == 0) at += expected.size();
    else isGood = false;
}

void ObjectStream::Number(int expected) { Same(BytesOf(expected)); }

}
