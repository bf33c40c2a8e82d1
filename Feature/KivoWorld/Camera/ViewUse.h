#pragma once
#include "Tasks/CancelToken.h"

// Somebody's use of the view. It lasts until another camera takes over or the overview comes back. Whatever waits for the
// camera waits with it as its token, and so ends when the learner wants something else. An empty one has ended.
class ViewUse : public CancelToken {
public:
    ViewUse() : ViewUse(Over()) {}
    explicit ViewUse(CancelToken token) : CancelToken(std::move(token)) {}

    bool Lasts() const { return !IsCancelled(); }

private:
    static CancelToken Over() {
        static const CancelToken over = [] {
            CancelSource source;
            source.Cancel();
            return source.Token();
        }();
        return over;
    }
};
