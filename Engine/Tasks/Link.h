#pragma once

// A node of an intrusive circular list, which unlinks itself on destruction. The head of a list is a Link too.
struct Link {
    Link() = default;
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;
    ~Link() { Leave(); }

    bool IsAlone() const { return Next == this; }

    void Leave() {
        Previous->Next = Next;
        Next->Previous = Previous;
        Previous = Next = this;
    }

    void Join(Link& list) {
        Leave();
        Previous = list.Previous;
        Next = &list;
        Previous->Next = list.Previous = this;
    }

    // Moves everything of the other list to the front of this one.
    void TakeFirst(Link& others) {
        if (others.IsAlone()) return;
        others.Next->Previous = this;
        others.Previous->Next = Next;
        Next->Previous = others.Previous;
        Next = others.Next;
        others.Previous = others.Next = &others;
    }

    Link* Previous = this;
    Link* Next = this;
};
