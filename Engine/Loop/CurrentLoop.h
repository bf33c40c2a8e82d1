#pragma once

class Loop;

// While it exists, Loop::Current() is this loop, and the loop belongs to this thread. A step makes one by itself. A host with
// several engines puts one around its other calls into an engine, so that the tasks they start run on the right loop.
class CurrentLoop {
public:
    explicit CurrentLoop(Loop& loop) : CurrentLoop(&loop) {}
    explicit CurrentLoop(Loop* loop);  // null changes nothing
    ~CurrentLoop();
    CurrentLoop(const CurrentLoop&) = delete;

private:
    Loop* _outer;
};
