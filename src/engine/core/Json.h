// JSON text, written and read piece by piece. For whole documents see Saved.h, and ParseJson in Value.h.
#pragma once

#include "engine/core/Value.h"

namespace engine {

class JsonWriter {
public:
    explicit JsonWriter(bool isIndented = false) : isIndented(isIndented) {}

    void Begin(Value::Kind kind);  // a list, or named values: then a Name stands before each
    void End();
    void Name(std::string_view name);
    void Text(std::string_view text);
    void Plain(std::string_view text);  // a number, true, false or null
    void Number(double number);         // null when it is infinite or none
    void Number(long long number);
    void Write(const Value& value);

    std::string json;
    bool namesEnumerations = false;  // for people; documents keep their numbers

private:
    void StartItem();
    void StartLine();
    void Quote(std::string_view text);

    const bool isIndented;
    bool isFirst = true, isNamed = false;
    std::string closing;  // of what is open, the innermost last
};

// Throws std::runtime_error with the line of the fault.
class JsonReader {
public:
    explicit JsonReader(std::string_view text) : start(text.data()), at(start), end(start + text.size()) {}

    Value::Kind Next();  // what comes; then one of these takes it:
    void Read(Value& value);
    void Skip();
    std::string_view Scalar(bool* isQuoted = nullptr);  // stands until the next call; empty for null
    void Enter();                                       // a list or named values

    // Inside: false, and outside again, when there is no further one.
    bool NextItem();
    bool NextName(std::string_view& name);

    void Finish();  // nothing may follow

private:
    [[noreturn]] void Fail(const char* problem) const;
    char Look();  // the next character that is no blank; 0 at the end
    bool Continue(char closing);
    std::string_view Quoted();
    std::string_view Number();
    void AddEscaped();
    unsigned HexDigits();

    const char *start, *at, *end;
    bool isFirst = true;
    int depth = 0;
    std::string unescaped;
};

}
