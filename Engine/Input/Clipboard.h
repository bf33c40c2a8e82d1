#pragma once
#include <string>

// The text that can be pasted into other programs, where there are any.
class Clipboard {
public:
    void Copy(std::string text);
    const std::string& Text() const { return _text; }  // what was copied here last

private:
    std::string _text;
};
