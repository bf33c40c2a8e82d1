#pragma once

// A widget that lives on the screen panel and is lent to whoever needs it.
class IVectaPanelWidget {
public:
    virtual ~IVectaPanelWidget() = default;
    virtual void Play() = 0;
    virtual void Hide() = 0;
};
