/*
 * Writes and reads JSON, piece by piece or as a whole Value tree. The writer keeps the brackets
 * still to be closed in a string, whose length is the depth, and StartItem sets commas and line
 * breaks before each item. The reader moves one pointer through the text: Next looks at what
 * comes, Enter opens a list or named values, NextItem or NextName leads to each entry and closes
 * at the end, and Scalar takes a single value. Each entry must be read or skipped before the next
 * is asked for. Errors are thrown with their line.
 */
#include "engine/core/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Each further byte carries six bits of the code: 0xE9 becomes 0xC0 | 3 and 0x80 | 0x29, that is
// C3 A9.
void AddUtf8(std::string& text, unsigned code) {
    const auto add = [&](unsigned byte) { text += char(byte); };
    const auto more = [&](int shift) { add(0x80 | ((code >> shift) & 0x3F)); };
    if (code < 0x80) return add(code);
    if (code < 0x800) return add(0xC0 | (code >> 6)), more(0);
    if (code < 0x10000) return add(0xE0 | (code >> 12)), more(6), more(0);
    add(0xF0 | (code >> 18)), more(12), more(6), more(0);
}

}

void JsonWriter::StartLine() {
    json += '\n';
    json.append(closing.size() * 2, ' ');
}

void JsonWriter::StartItem() {
    // The value after a name takes neither comma nor new line.
    if (std::exchange(isNamed, false)) return;  // its name has done it
    if (!std::exchange(isFirst, false)) json += ',';
    if (isIndented && !closing.empty()) StartLine();
}

void JsonWriter::Begin(Value::Kind kind) {
    StartItem();
    json += kind == Value::List ? '[' : '{';
    closing += kind == Value::List ? ']' : '}';
    isFirst = true;
}

void JsonWriter::End() {
    const char last = closing.back();
    // Taken off before the new line, so that the bracket is indented like the line that opened it.
    // An empty list stays on one line as []. Needs a Begin that is still open.
    closing.pop_back();
    if (isIndented && !isFirst) StartLine();
    json += last;
    isFirst = false;
}

void JsonWriter::Name(std::string_view name) {
    StartItem();
    Quote(name);
    json += isIndented ? ": " : ":";
    isNamed = true;
}

void JsonWriter::Text(std::string_view text) {
    StartItem();
    Quote(text);
}

void JsonWriter::Plain(std::string_view text) {
    StartItem();
    json += text;
}

void JsonWriter::Number(long long number) {
    char text[24];
    Plain({text, std::to_chars(text, text + sizeof text, number).ptr});
}

void JsonWriter::Number(double number) {
    if (!std::isfinite(number)) return Plain("null");
    char text[40];
    char* last = std::to_chars(text, text + sizeof text, number).ptr;
    // A whole number gets a fraction, 3 becoming 3.0, so that it still reads as a floating one.
    // Forms with an exponent stay as they are.
    if (std::all_of(text, last, [](char c) { return IsDigit(c) || c == '-'; })) *last++ = '.', *last++ = '0';
    Plain({text, last});
}

void JsonWriter::Quote(std::string_view text) {
    json += '"';
    const char* done = text.data();
    const char* const last = done + text.size();
    for (const char* c = done; c != last; ++c) {
        // Without the cast, bytes of UTF-8 above 0x7F could count as negative and be escaped as
        // control characters.
        if (static_cast<unsigned char>(*c) >= 0x20 && *c != '"' && *c != '\\') continue;
        json.append(done, c);
        done = c + 1;
        constexpr std::string_view plain = "\"\\\n\t\r", letters = "\"\\ntr", digits = "0123456789abcdef";
        json += '\\';
        if (const std::size_t known = plain.find(*c); known != std::string_view::npos) {
            json += letters[known];
        } else {
            json += "u00";
            json += digits[std::size_t(*c >> 4)];
            json += digits[std::size_t(*c & 15)];
        }
    }
    json.append(done, last);
    json += '"';
}

void JsonWriter::Write(const Value& value) {
    switch (value.kind) {
    case Value::None: return Plain("null");
    // Unquoted text, such as a number or true, goes out unchecked, so it must already be valid
    // JSON.
    case Value::Text: return value.isQuoted ? Text(value.text) : Plain(value.text);
    case Value::List:
    case Value::Named: break;
    }
    Begin(value.kind);
    for (std::size_t i = 0; i < value.items.size(); ++i) {
        if (value.kind == Value::Named) Name(value.names[i]);
        Write(value.items[i]);
    }
    End();
}

void JsonReader::Fail(const char* problem) const {
    throw std::runtime_error("line " + std::to_string(1 + std::count(start, at, '\n')) + ": " + problem);
}

// Gives 0 at the end, but also for a zero byte in the text; Finish therefore compares the pointer
// as well.
char JsonReader::Look() {
    while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
    return at == end ? 0 : *at;
}

// Takes nothing. Numbers, true and false count as Text, and so does anything unknown, which Scalar
// then refuses.
Value::Kind JsonReader::Next() {
    switch (Look()) {
    case '[': return Value::List;
    case '{': return Value::Named;
    case 'n': return Value::None;
    default: return Value::Text;
    }
}

void JsonReader::Enter() {
    constexpr int deepest = 200;
    const char opening = Look();
    if (opening != '[' && opening != '{') Fail("expected a list or named values");
    // Read and Skip call themselves for each level, so the limit keeps a deeply nested text from
    // using up the stack.
    if (++depth > deepest) Fail("too many values inside each other");
    ++at;
    isFirst = true;
}

// Expects a comma before every entry but the first. In [1,] the comma is taken and the entry
// promised, and reading it then fails at the bracket.
bool JsonReader::Continue(char closing) {
    const char next = Look();
    const bool isOver = next == closing;
    if (isOver) ++at, --depth;
    else if (!isFirst && next != ',') Fail(closing == ']' ? "expected ',' or ']'" : "expected ',' or '}'");
    else if (!isFirst) ++at;
    // Also right after closing: the outer list has then had an entry, and a comma must follow.
    isFirst = false;
    return !isOver;
}

bool JsonReader::NextItem() { return Continue(']'); }

// The name may lie in the buffer for unescaped text, which the next text with an escape
// overwrites, so copy it before reading the value if it is needed later.
bool JsonReader::NextName(std::string_view& name) {
    if (!Continue('}')) return false;
    if (Look() != '"') Fail("expected a name in quotes");
    name = Quoted();
    // What stands between the name and its value is read without touching the name's text.
    if (Look() != ':') Fail("expected ':'");
    ++at;
    return true;
}

std::string_view JsonReader::Scalar(bool* isQuoted) {
    const char first = Look();
    if (isQuoted) *isQuoted = first == '"';
    if (first == '"') return Quoted();
    if (first == '-' || IsDigit(first)) return Number();
    const std::string_view rest(at, std::size_t(end - at));
    for (const std::string_view word : {"true", "false", "null"}) {
        if (!rest.starts_with(word)) continue;
        at += word.size();
        // null gives an empty text, which only isQuoted tells from "". Letters after a word, as in
        // truer, are refused by the call that comes next.
        return first == 'n' ? std::string_view() : word;
    }
    Fail("expected a value");
}

// Checks the form only and returns the digits as written, so no precision is lost here.
std::string_view JsonReader::Number() {
    const char* const first = at;
    const auto digits = [this] {
        if (at == end || !IsDigit(*at)) Fail("expected a digit");
        while (at != end && IsDigit(*at)) ++at;
    };
    if (*at == '-') ++at;
    // Nothing may follow a leading zero but a fraction or exponent: 012 ends after the 0, and the
    // 12 is refused afterwards.
    if (at != end && *at == '0') ++at;
    else digits();
    if (at != end && *at == '.') ++at, digits();
    if (at != end && (*at == 'e' || *at == 'E')) {
        ++at;
        if (at != end && (*at == '+' || *at == '-')) ++at;
        digits();
    }
    return {first, at};
}

std::string_view JsonReader::Quoted() {
    const char* done = ++at;
    const auto next = [this] {
        while (at != end && *at != '"' && *at != '\\' && static_cast<unsigned char>(*at) >= 0x20) ++at;
        if (at == end) Fail("a text has no end");
        if (static_cast<unsigned char>(*at) < 0x20) Fail("a text has a control character");
    };
    next();
    // Without escapes the result points straight into the source and nothing is copied.
    if (*at == '"') return {done, at++};
    for (unescaped.clear(); *at != '"'; next()) {
        unescaped.append(done, at);
        AddEscaped();
        done = at;
    }
    unescaped.append(done, at++);
    return unescaped;
}

void JsonReader::AddEscaped() {
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    if (++at == end) Fail("a text has no end");
    const char letter = *at++;
    if (const std::size_t known = letters.find(letter); known != std::string_view::npos) {
        unescaped += meanings[known];
        return;
    }
    if (letter != 'u') Fail("a text has an unknown escape");
    constexpr unsigned unknown = 0xFFFD;
    unsigned code = HexDigits();
    const bool isFirstHalf = code >= 0xD800 && code < 0xDC00;
    // Codes above 0xFFFF come as two halves: D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200 =
    // 0x1F600. A half without its partner becomes the replacement character.
    if (isFirstHalf && end - at > 6 && at[0] == '\\' && at[1] == 'u') {
        at += 2;
        const unsigned half = HexDigits();
        code = half >= 0xDC00 && half < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (half - 0xDC00) : unknown;
    } else if (code >= 0xD800 && code < 0xE000) {
        code = unknown;
    }
    AddUtf8(unescaped, code);
}

unsigned JsonReader::HexDigits() {
    unsigned code = 0;
    // from_chars stops at the first wrong character, so all four must have been taken: 12G4 fails.
    if (end - at < 4 || std::from_chars(at, at + 4, code, 16).ptr != at + 4) Fail("expected four hexadecimal digits");
    at += 4;
    return code;
}

// Goes through the value with the same calls as Read, so errors inside a skipped part are still
// found.
void JsonReader::Skip() {
    std::string_view name;
    switch (Next()) {
    case Value::List:
        for (Enter(); NextItem();) Skip();
        break;
    case Value::Named:
        for (Enter(); NextName(name);) Skip();
        break;
    default: Scalar();
    }
}

void JsonReader::Read(Value& value) {
    // The old content is cleared first, so a Value can be used again.
    value.kind = Next();
    value.items.clear();
    value.names.clear();
    value.text.clear();
    value.isQuoted = false;
    std::string_view name;
    switch (value.kind) {
    case Value::List:
        for (Enter(); NextItem();) Read(value.items.emplace_back());
        break;
    case Value::Named:
        for (Enter(); NextName(name);) {
            // Names and items grow together, one each, since Write pairs them by index. A repeated
            // name is kept twice.
            value.names.emplace_back(name);
            Read(value.items.emplace_back());
        }
        break;
    default: value.text = Scalar(&value.isQuoted);
    }
}

void JsonReader::Finish() {
    if (Look() || at != end) Fail("expected nothing more");
}

}
