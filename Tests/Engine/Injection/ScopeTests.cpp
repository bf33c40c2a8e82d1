/*
 * Checks how a scope makes, shares and ends services. A test registers types or existing objects
 * in a parent scope, a child scope or both, then calls Get, Create, Inject or Build and looks at
 * what the constructors received. The small structs are the services: their constructor
 * parameters, or those of a Construct method, state what the scope has to find. Strings and
 * counters shared by reference record the order of construction, phases and disposal. Where phases
 * or delayed release matter, the test steps the loop itself.
 */
#include "Injection/Scope.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Task.h"

#include <string>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

struct IClock {
    virtual ~IClock() = default;
    virtual int Now() = 0;
};
struct Clock7 final : IClock {
    int Now() override { return 7; }
};
// It asks for the very interface it implements, so the scope must hand it an earlier registration,
// never itself.
struct SlowClock final : IClock {
    explicit SlowClock(IClock& real) : Real(real) {}
    int Now() override { return Real.Now() - 1; }
    IClock& Real;
};
struct IGuest {
    virtual ~IGuest() = default;
};
struct Anna final : IGuest {};
struct Ben final : IGuest {};
struct IMissing {};

struct Party : Living {
    // Mixes the kinds of parameter a scope can fill: a required service, a list, named values, an
    // optional pointer, the scope and a defaulted value. The two strings differ only by the name
    // in their type, which is how each finds its place.
    Party(IClock& clock, const std::vector<IGuest*>& guests, Named<"host", std::string> host, Named<"place", std::string> place,
          const IMissing* missing, Scope& scope, int chairs = 0)
        : Clock(clock),
          Text(host.Value + " at " + place.Value),
          Guests(guests.size()),
          Missing(missing),
          Own(scope),
          Chairs(chairs) {}
    IClock& Clock;
    std::string Text;
    std::size_t Guests;
    const IMissing* Missing;
    Scope& Own;
    int Chairs;
};

struct ScopeTest : testing::Test {
    Loop loop;
    // Members are destroyed in reverse, so the child scope goes before its parent and both before
    // the loop.
    OwnedScope application = Scope::New(), activity = Scope::New(application.get());
};

TEST_F(ScopeTest, PassesServicesListsValuesAndItself) {
    application->Register<Clock7>().As<IClock>();
    application->Register<Anna>().As<IGuest>();
    activity->Register<Ben>().As<IGuest>();
    activity->Register<Party>(Named<"host", std::string>{"Cleo"}, Named<"place", std::string>{"the lake"}, 4);
    const auto& party = activity->Get<Party>();
    EXPECT_EQ(party.Text, "Cleo at the lake");
    // The list joins both scopes: Anna comes from the parent and Ben from the child.
    EXPECT_EQ(party.Guests, 2u);
    // A pointer makes the service optional and gives null. The same type asked for by reference
    // throws, as Host does below.
    EXPECT_EQ(party.Missing, nullptr);
    EXPECT_EQ(&party.Own, activity.get());
    EXPECT_EQ(party.Chairs, 4);
    EXPECT_EQ(&party.Clock, &application->Get<IClock>());
    EXPECT_EQ(&party, &activity->Get<Party>());
}

TEST_F(ScopeTest, AServiceThatAsksForItsOwnInterfaceGetsTheOneItHides) {
    application->Register<Clock7>().As<IClock>();
    activity->Register<SlowClock>().As<IClock>();
    // The factory hides the SlowClock registered just before it, and the one it creates wraps that
    // SlowClock, which wraps the parent's Clock7: 7 - 1 - 1 = 5. The parent's own clock still says
    // 7.
    activity->RegisterFactory([](Scope& scope) -> IClock& { return scope.Create<SlowClock>(); });
    EXPECT_EQ(activity->Get<IClock>().Now(), 5);
    EXPECT_EQ(application->Get<IClock>().Now(), 7);
}

struct Host {
    explicit Host(IMissing&) {}
};
struct Street {
    explicit Street(Host&) {}
};
struct Egg;
struct Hen {
    explicit Hen(Egg&) {}
};
struct Egg {
    explicit Egg(Hen&) {}
};

TEST_F(ScopeTest, AMissingServiceIsNamedWithThePathToIt) {
    application->Register<Host>();
    activity->Register<Street>();
    activity->Register<Hen>();
    activity->Register<Egg>();
    // Turns the exception into its message. If nothing is thrown it gives an empty string, so the
    // comparison fails instead of passing unnoticed.
    const auto failure = [&](auto&& get) {
        try {
            get();
        } catch (const std::logic_error& error) { return std::string(error.what()); }
        return std::string();
    };
    EXPECT_EQ(failure([&] { activity->Get<Street>(); }), "Street needs Host needs IMissing, which nobody registered");
    EXPECT_EQ(failure([&] { activity->Create<Host>(); }), "Host needs IMissing, which nobody registered");
    // The cycle shows while Hen is under construction, and the message ends at the type that is
    // met again.
    EXPECT_EQ(failure([&] { activity->Get<Hen>(); }), "Hen needs Egg needs Hen, which is still being made");
}

struct Flaky : Living {
    explicit Flaky(ISubscriber<int>& numbers, int& tries) {
        // Subscribes before it throws, so the failed object has already handed out a handler that
        // captures this. That handler must go with it.
        numbers.Subscribe(*this, [this](int number) { Sum += number; });
        if (++tries == 1) throw std::runtime_error("not yet");
    }
    int Sum = 0;
};

TEST_F(ScopeTest, AConstructorThatFailsOnceIsTriedAgainAndLeavesNothingBehind) {
    int tries = 0;
    application->Register<MessageChannel<int>>().As<IPublisher<int>, ISubscriber<int>>();
    application->RegisterInstance(tries);
    application->Register<Flaky>();
    EXPECT_THROW(application->Get<Flaky>(), std::runtime_error);
    // Published between the two attempts: a subscription left by the first object would now write
    // into a destroyed one.
    application->Get<IPublisher<int>>().Publish(5);
    auto& flaky = application->Get<Flaky>();
    application->Get<IPublisher<int>>().Publish(1);
    EXPECT_EQ(flaky.Sum, 1);
}

struct Diary {
    std::string Text;
};
// Leaves a letter and its number in the diary at each stage, such as "c1 " when Entry<1> is
// constructed. Entry<1> also throws from Start, after writing, so the diary shows both that it
// started and what still runs afterwards.
template <int N>
struct Entry : IInitializable, IStartable, ITickable {
    explicit Entry(Diary& diary) : Book(diary) { Write("c"); }
    void Initialize() override { Write("i"); }
    void Start() override {
        Write("s");
        if (N == 1) throw std::runtime_error("slipped");
    }
    void Tick() override { Write("t"); }
    void Dispose() { Write("d"); }
    void Write(const char* what) { Book.Text += what + std::to_string(N) + " "; }
    Diary& Book;
};

TEST_F(ScopeTest, EntryPointsRunInTheirPhasesAndAreDisposedNewestFirst) {
    Diary diary;
    int failures = 0;
    activity->RegisterInstance(diary);
    activity->Register<Entry<1>>().EntryPoint();
    activity->Register<Entry<2>>().EntryPoint();
    struct Plain {
        explicit Plain(Diary& book) : Book(book) { Book.Text += "c3 "; }
        void Dispose() { Book.Text += "d3 "; }
        Diary& Book;
    };
    activity->Register<Plain>();
    // Plain is no entry point, so this Get is what makes it. It runs after the Initialize calls,
    // which puts c3 behind i2 and makes Plain the newest object and the first to be disposed.
    activity->OnBuilt([](Scope& scope) { scope.Get<Plain>(); });
    activity->OnEntryPointFailure([&](const std::exception_ptr&) { ++failures; });
    activity->Build();
    // The exchange empties the diary, so the next check sees only what was written since.
    EXPECT_EQ(std::exchange(diary.Text, ""), "c1 c2 i1 i2 c3 ");
    loop.Step();
    // Start waits for the first step and isn't part of Build. The throw from Entry<1> keeps
    // neither Entry<2> from starting nor Entry<1> itself from ticking.
    EXPECT_EQ(std::exchange(diary.Text, ""), "s1 s2 t1 t2 ");
    loop.Step();
    EXPECT_EQ(std::exchange(diary.Text, ""), "t1 t2 ");
    activity.reset();
    EXPECT_EQ(diary.Text, "d3 d2 d1 ");
    loop.Step();
    EXPECT_EQ(diary.Text, "d3 d2 d1 ");
    EXPECT_EQ(failures, 1);
}

TEST_F(ScopeTest, AnEntryPointMayEndItsScope) {
    struct Quitter : IInitializable {
        explicit Quitter(Scope& scope) : Owner(scope) {}
        // Ends the scope in the middle of Build. Entry<1> has been constructed by then, so it is
        // disposed, but it is never initialized, started or ticked: "c1 d1 ".
        void Initialize() override { Owner.End(); }
        Scope& Owner;
    };
    Diary diary;
    activity->RegisterInstance(diary);
    activity->Register<Quitter>().EntryPoint();
    activity->Register<Entry<1>>().EntryPoint();
    activity->Build();
    loop.Step();
    EXPECT_EQ(diary.Text, "c1 d1 ");
}

struct Marker : Living {
    // Takes the place of a constructor for objects that exist before the scope knows them. Times
    // reveals a second call.
    void Construct(IClock& clock) {
        Clock = &clock;
        ++Times;
    }
    IClock* Clock = nullptr;
    int Times = 0;
};

TEST_F(ScopeTest, ExistingObjectsAreConstructedOnce) {
    const auto marker = MakeAlone<Marker>(), other = MakeAlone<Marker>();
    application->Register<Clock7>().As<IClock>();
    activity->RegisterInstance(*marker);
    activity->Build();
    // Build has already constructed the registered marker, so this call must change nothing. The
    // other marker was never registered and gets its clock only from Inject.
    application->Inject(*marker);
    application->Inject(*other);
    EXPECT_EQ(marker->Times, 1);
    EXPECT_EQ(other->Clock, marker->Clock);
}

struct Bell : Living {
    explicit Bell(IClock& clock) : Clock(clock) {}
    // Reads Clock two frames later through this, so the bell and the parent's clock must both stay
    // in memory until the task ends, even though their scopes are gone.
    Task<int> RingLater() {
        co_await NextFrame(Uncancellable);
        co_await NextFrame(Uncancellable);
        co_return Clock.Now();
    }
    IClock& Clock;
};

TEST_F(ScopeTest, ATaskUsesItsParentScopesServiceAfterBothHaveEnded) {
    application->Register<Clock7>().As<IClock>();
    activity->Register<Bell>();
    activity->Register<Anna>();
    auto& scope = *activity;
    const auto ring = activity->Get<Bell>().RingLater();
    activity.reset();
    application.reset();
    // An ended scope answers with Cancelled and makes nothing new.
    EXPECT_THROW(scope.Get<Anna>(), Cancelled);
    for (int i = 0; i < 3; ++i) loop.Step();
    EXPECT_TRUE(ring.IsDone());
    EXPECT_FALSE(ring.HasFailed());
}

// The scope's memory stays for the component's sake, and both go when the component has ended too.
TEST_F(ScopeTest, AComponentMayOutliveTheScopeThatInjectedIt) {
    auto marker = MakeAlone<Marker>();
    activity->Register<Clock7>().As<IClock>();
    activity->RegisterInstance(*marker);
    activity->Build();
    activity.reset();
    loop.Step();
    EXPECT_EQ(marker->Clock->Now(), 7);
    // Held weakly, so that the test itself doesn't keep the life from expiring.
    const std::weak_ptr<Life> life = marker->GetLife();
    marker->GetLife()->End();
    marker.reset();
    loop.Step();
    EXPECT_TRUE(life.expired());
}

class WithProtectedConstruct final : public Living {
protected:
    void Construct(Scope&) {}
};
static_assert(HasUnusableConstruct<WithProtectedConstruct> && !HasUnusableConstruct<Scope>);
// The name is part of the type, so two Named ints count as distinct where two plain ints don't.
static_assert(!AreDistinct<int, float, int> && AreDistinct<Named<"a", int>, Named<"b", int>>);

struct Opener final : IStartable {
    void Start() override {}
};

TEST_F(ScopeTest, AnEntryPointThatIsNotRegisteredAsOneFailsTheBuild) {
    const auto scope = Scope::New();
    // Opener implements IStartable but is registered without EntryPoint(), so Build throws and
    // names the type.
    scope->Register<Opener>();
    EXPECT_THAT([&] { scope->Build(); }, testing::ThrowsMessage<std::logic_error>(testing::HasSubstr("Opener")));
}

TEST_F(ScopeTest, AnEagerServiceIsMadeThoughNobodyAsksForIt) {
    struct Eavesdropper {
        explicit Eavesdropper(int* made) { ++*made; }
    };
    int made = 0;
    const auto scope = Scope::New();
    // Without a Get or a dependent service, only Eager() leads Build to make it.
    scope->Register<Eavesdropper>(&made).Eager();
    scope->Build();
    EXPECT_EQ(made, 1);
}

}  // namespace
