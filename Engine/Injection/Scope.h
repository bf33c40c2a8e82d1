// A scope that passes constructor arguments by type, with no list of them anywhere.
#pragma once
#include "Tasks/Task.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <typeindex>
#include <unordered_map>

template <class T>
std::string NameOf() {
    const std::string_view text = __PRETTY_FUNCTION__;
    const auto begin = text.find("T = ") + 4;
    return std::string(text.substr(begin, text.size() - begin - 1));
}

// Tells two values of one type apart: Named<"sourceA", AudioSource*>.
template <std::size_t N>
struct Text {
    consteval Text(const char (&text)[N]) { std::copy_n(text, N, value); }
    char value[N];
};
template <Text Name, class T> struct Named { T value; };

template <class T> struct ListOf : std::false_type {};
template <class I> struct ListOf<std::vector<I*>> : std::true_type { using Item = I; };

class Scope {
public:
    explicit Scope(Scope* parent = nullptr) : _parent(parent), _life(Life::New(parent ? parent->_life : nullptr)) {}
    ~Scope() {
        _ended = true;
        _life->Ended.Cancel();
        for (; !_made.empty(); _made.pop_back()) _made.back()->dispose(_made.back()->made);  // newest first
        _life->End();
    }

    // Makes T on first use; T itself and each of As find it. Values go to the parameters of their type, before any service.
    template <class T, class... As, class... Values>
    void Register(Values... values) {
        auto row = std::make_shared<Row>();
        (row->values.emplace(typeid(Values), std::make_shared<Values>(std::move(values))), ...);
        row->name = NameOf<T>;
        row->make = [](Scope& scope, Row& row) -> void* { return &scope.Make<T>(row); };
        row->dispose = [](void* made) { if constexpr (requires(T& t) { t.Dispose(); }) static_cast<T*>(made)->Dispose(); };
        _rows[typeid(T)].push_back({row, [](void* made) { return made; }});
        (_rows[typeid(As)].push_back({row, [](void* made) -> void* { return static_cast<As*>(static_cast<T*>(made)); }}), ...);
    }

    template <class T>
    T& Get() {
        if (T* found = Find<T>()) return *found;
        std::string path;
        for (const Row* row : _making) path += row->name() + " needs ";
        throw std::logic_error(path + NameOf<T>() + (_rows.contains(typeid(T)) ? ", which is not made yet" : ", which nobody registered"));
    }

    // The newest registration here or above. One that is being made is passed over, so a decorator gets what it hides.
    template <class T>
    T* Find() {
        if constexpr (std::same_as<T, Scope>) return this;
        if (_ended) throw Cancelled();  // a task of an ended scope makes nothing new
        for (auto* scope = this; scope; scope = scope->_parent)
            if (const auto found = scope->_rows.find(typeid(T)); found != scope->_rows.end())
                for (auto& [row, as] : found->second | std::views::reverse)
                    if (!row->busy) return static_cast<T*>(as(scope->Made(*row)));
        return nullptr;
    }

private:
    struct Row {
        std::string (*name)();
        void* (*make)(Scope&, Row&);
        void (*dispose)(void*);
        std::map<std::type_index, std::shared_ptr<void>> values;
        void* made = nullptr;
        bool busy = false;
    };
    struct Found { std::shared_ptr<Row> row; void* (*as)(void*); };

    // Turns into whatever a constructor of Self asks for, but never into a Self to copy. A pointer may be empty.
    template <class Self>
    struct Argument {
        Scope* scope;
        Row* row;
        template <class T> requires(!std::same_as<std::remove_cv_t<T>, Self> && !std::is_pointer_v<T>)
        operator T&() const { return scope->Pass<std::remove_const_t<T>>(*row); }
        template <class T> operator T*() const { return scope->Find<std::remove_const_t<T>>(); }
    };
    template <class T>
    T& Pass(Row& row) {
        if (const auto value = row.values.find(typeid(T)); value != row.values.end()) return *static_cast<T*>(value->second.get());
        if constexpr (ListOf<T>::value) {
            auto list = std::make_shared<T>();
            for (auto& [one, as] : _rows[typeid(typename ListOf<T>::Item)]) list->push_back(static_cast<typename ListOf<T>::Item*>(as(Made(*one))));
            return *static_cast<T*>((row.values[typeid(T)] = list).get());
        } else return Get<T>();
    }

    // How many arguments the constructor takes, those with defaults too.
    template <class T, std::size_t... I>
    static consteval bool Takes(std::index_sequence<I...>) { return __is_constructible(T, decltype((void(I), std::declval<const Argument<T>&>()))...); }
    template <class T, int Count = 0, bool Found = false>
    static consteval int Arity() {
        if constexpr (std::is_aggregate_v<T>) return 0;
        else if constexpr (Takes<T>(std::make_index_sequence<Count>{})) return Arity<T, Count + 1, true>();
        else if constexpr (Found || Count == 40) return Found ? Count - 1 : -1;
        else return Arity<T, Count + 1>();
    }
    template <class T>
    T& Make(Row& row) {
        constexpr int arity = Arity<T>();
        static_assert(arity >= 0, "a service has one public constructor, which takes services and registered values");
        if constexpr (arity >= 0)
            return [&]<std::size_t... I>(std::index_sequence<I...>) -> T& {
                const Argument<T> argument{this, &row};
                return _life->Make<T>((void(I), argument)...);
            }(std::make_index_sequence<arity>{});
    }

    void* Made(Row& row) {
        if (row.made) return row.made;
        struct Busy {
            Scope& scope; Row& row;
            Busy(Scope& s, Row& r) : scope(s), row(r) { row.busy = true; scope._making.push_back(&row); }
            ~Busy() { row.busy = false; scope._making.pop_back(); }
        } busy(*this, row);
        row.made = row.make(*this, row);
        _made.push_back(&row);
        return row.made;
    }

    Scope* _parent;
    std::shared_ptr<Life> _life;
    std::unordered_map<std::type_index, std::vector<Found>> _rows;
    std::vector<Row*> _made, _making;
    bool _ended = false;
};
