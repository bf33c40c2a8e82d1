// Named values and triggers through which an artboard and the code around it talk. Both sides may write and listen.
#pragma once
#include "Maths/Color.h"
#include "Messaging/Event.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Texture;

class VectaProperty {
public:
    virtual ~VectaProperty() = default;

protected:
    // Add sets _touched through this friendship. A property made without Add has an empty function
    // there, which is why Set and Fire test it first.
    friend class VectaProperties;
    std::function<void()> _touched;  // tells the artboard to redraw
};

template <class T>
class VectaValue final : public VectaProperty {
public:
    Event<T> Changed;

    explicit VectaValue(T value = {}) : _value(std::move(value)) {}
    const T& Get() const { return _value; }
    void Set(T value) {
        // An equal value tells nobody, so two sides that copy each other's value come to rest
        // after one round. Images are compared by pointer: the same texture with new pixels counts
        // as no change. A NaN is unequal even to itself and is announced each time.
        if (value == _value) return;
        _value = std::move(value);
        // By now the new value is stored, so a listener that calls Get already reads it.
        if (_touched) _touched();
        Changed.Raise(_value);
    }

private:
    T _value;
};

class VectaTrigger final : public VectaProperty {
public:
    Event<> Fired;

    void Fire() {
        if (_touched) _touched();
        Fired.Raise();
    }
};

// One of several names.
struct VectaName {
    std::string Name;
    bool operator==(const VectaName&) const = default;
};

using VectaNumber = VectaValue<float>;
using VectaBool = VectaValue<bool>;
using VectaText = VectaValue<std::string>;
using VectaColor = VectaValue<Color>;
using VectaEnum = VectaValue<VectaName>;
using VectaImage = VectaValue<std::shared_ptr<const Texture>>;

class VectaProperties {
public:
    explicit VectaProperties(std::function<void()> touched) : _touched(std::move(touched)) {}

    // For the artboard that owns them.
    template <class Property = VectaTrigger, class... Value>
    Property& Add(std::string path, Value&&... value) {
        // The first value goes in through the constructor, before _touched is set, so adding a
        // property asks for no redraw.
        auto made = std::make_shared<Property>(std::forward<Value>(value)...);
        made->_touched = _touched;
        _all.push_back({std::move(path), made});
        // The reference stays good while _all grows, because the vector moves only the shared
        // pointers and not the properties.
        return *made;
    }

    // None when there is no such path, or when it is of another kind.
    template <class Property>
    std::shared_ptr<Property> Find(std::string_view path) const {
        // The first entry with this path decides. If it is of another kind the cast gives null,
        // and a later entry with the same path is not tried.
        for (const Named& named : _all)
            if (named.Path == path) return std::dynamic_pointer_cast<Property>(named.Property);
        return nullptr;
    }
    std::shared_ptr<VectaNumber> GetNumber(std::string_view path) const { return Find<VectaNumber>(path); }
    std::shared_ptr<VectaBool> GetBool(std::string_view path) const { return Find<VectaBool>(path); }
    std::shared_ptr<VectaText> GetString(std::string_view path) const { return Find<VectaText>(path); }
    std::shared_ptr<VectaColor> GetColor(std::string_view path) const { return Find<VectaColor>(path); }
    std::shared_ptr<VectaEnum> GetEnum(std::string_view path) const { return Find<VectaEnum>(path); }
    std::shared_ptr<VectaImage> GetImage(std::string_view path) const { return Find<VectaImage>(path); }
    std::shared_ptr<VectaTrigger> GetTrigger(std::string_view path) const { return Find<VectaTrigger>(path); }

private:
    struct Named {
        std::string Path;
        std::shared_ptr<VectaProperty> Property;
    };
    std::function<void()> _touched;
    std::vector<Named> _all;
};
