#include "Injection/ScopeOverrides.h"
#include "Runtime/Engine.h"
#include "Scene/LifetimeScope.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> injections;

struct Greeting {
    std::string Text = "hello";
};
struct Clerk {
    explicit Clerk(Greeting& greeting) : Greets(greeting) {}
    void Dispose() { injections.push_back("clerk left"); }
    Greeting& Greets;
};

struct ShopScope : LifetimeScope {
    void Configure(Scope& scope) override {
        scope.Register<Greeting>();
        scope.Register<Clerk>();
        scope.RegisterInstance<LifetimeScope>(*this);
    }
};

struct Door : Component {
    void Construct(Clerk& clerk) { _clerk = &clerk; }
    void OnCreated() override { injections.push_back(_clerk->Greets.Text); }
    void OnDestroyed() override { injections.push_back("door closed, " + _clerk->Greets.Text); }
    Clerk* _clerk = nullptr;
};
struct Vault : Component {
    void Construct(std::vector<int>&) {}
    void OnCreated() override { injections.push_back("must not be created"); }
};

struct LifetimeScopeTests : testing::Test {
    Engine engine;
    Scenes& scenes = engine.Get<Scenes>();
    std::vector<std::string> failures;

    void SetUp() override {
        injections.clear();
        engine.Get<Loop>().OnUnobservedException = [this](std::exception_ptr why) {
            try {
                std::rethrow_exception(why);
            } catch (const std::exception& error) { failures.push_back(error.what()); }
        };
    }
    SceneObject& Inactive(const char* name, SceneObject* parent = nullptr) {
        return scenes.Create(name, parent, Activation::HeldBack);
    }
};

TEST_F(LifetimeScopeTests, InjectsItsSceneBeforeAnyoneElseIsCreated) {
    SceneObject& shop = Inactive("Shop");
    scenes.Create("Door", &shop).Add<Door>();
    scenes.Create("Vault", &shop).Add<Vault>();
    scenes.Create("Scope", &shop).Add<ShopScope>();
    shop.SetActive(true);
    EXPECT_THAT(injections, ElementsAre("hello"));
    EXPECT_THAT(failures, ElementsAre(testing::HasSubstr("which nobody registered"),
                                      testing::HasSubstr("Vault: nobody injected its Vault")));

    injections.clear();
    shop.Destroy();
    engine.Step();
    EXPECT_THAT(injections, ElementsAre("clerk left", "door closed, hello"));
}

TEST_F(LifetimeScopeTests, OverridesGiveParentAndRowsWhileTheyLast) {
    auto application = Scope::New(&engine.GetScope());
    application->RegisterValue(std::string("from the application"));
    application->Build();

    SceneObject& first = Inactive("First");
    auto& overridden = first.Add<ShopScope>();
    {
        ScopeOverrides::Override inForce(engine.Get<ScopeOverrides>(), *application,
                                         [](Scope& scope) { scope.RegisterValue(7); });
        first.SetActive(true);
    }
    EXPECT_EQ(overridden.Container()->Get<std::string>(), "from the application");
    EXPECT_EQ(overridden.Container()->Get<int>(), 7);

    auto& later = scenes.Create("Later").Add<ShopScope>();
    EXPECT_EQ(later.Container()->Parent(), &engine.GetScope());
    EXPECT_EQ(later.Container()->Find<int>(), nullptr);
    first.Destroy();
    engine.Step();
}

}  // namespace
