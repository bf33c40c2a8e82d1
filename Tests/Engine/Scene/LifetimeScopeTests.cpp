/*
 * Lets scopes in a scene inject services into components and checks who is injected, from which
 * scope and in what order. ShopScope registers a Clerk that needs a Greeting; Door takes the Clerk
 * in Construct and logs its greeting when created and destroyed. The log and the caught failures
 * together show whether a component went on to be created. The last test loads scenes whose scopes
 * are given parents and values from outside.
 */
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/LifetimeScope.h"
#include "Support/ExpectedFailures.h"
#include "Support/TemporaryFolder.h"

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
    // Has to run before OnCreated, which uses the clerk without checking it.
    void Construct(Clerk& clerk) { _clerk = &clerk; }
    void OnCreated() override { injections.push_back(_clerk->Greets.Text); }
    void OnDestroyed() override { injections.push_back("door closed, " + _clerk->Greets.Text); }
    Clerk* _clerk = nullptr;
};
struct Vault : Component {
    // No scope here registers this type, so the injection fails and OnCreated must not follow.
    void Construct(std::vector<int>&) {}
    void OnCreated() override { injections.push_back("must not be created"); }
};

struct LifetimeScopeTests : testing::Test {
    Engine engine;
    Scenes& scenes = engine.Get<Scenes>();
    ExpectedFailures failures;

    void SetUp() override { injections.clear(); }
    // Held back so that a whole subtree can be put together before its callbacks start.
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
    EXPECT_THAT(failures.Take(), ElementsAre(testing::HasSubstr("which nobody registered")));

    injections.clear();
    shop.Destroy();
    engine.Step();
    // The clerk is disposed of first, yet the door still reads the greeting through it, so both
    // objects must outlast the disposal.
    EXPECT_THAT(injections, ElementsAre("clerk left", "door closed, hello"));
}

TEST_F(LifetimeScopeTests, ALateComponentIsInjectedByTheNearestScopeOrTheScenes) {
    scenes.Create("Without a scope").Add<Door>();
    EXPECT_THAT(failures.Take(), ElementsAre("Without a scope: there is no scope to inject its Door"));

    scenes.Create("Street").Add<ShopScope>();
    auto& shop = scenes.Create("Shop").Add<ShopScope>();
    // Sets the two scopes apart: Gate has none above it and gets hello from the street, while Door
    // gets welcome from the scope on its parent.
    shop.Container()->Get<Greeting>().Text = "welcome";
    scenes.Create("Gate").Add<Door>();
    scenes.Create("Door", &shop.Object()).Add<Door>();
    EXPECT_THAT(injections, ElementsAre("hello", "welcome"));
}

TEST_F(LifetimeScopeTests, ANamedBaseIsConstructedFirst) {
    struct ShopDoor : Door {
        // The ConstructBase parameter has Door's Construct run first, so _clerk is already set
        // here.
        void Construct(ConstructBase<Door>, Greeting& greeting) { HadBase = _clerk && &_clerk->Greets == &greeting; }
        bool HadBase = false;
    };
    SceneObject& shop = scenes.Create("Shop");
    shop.Add<ShopScope>();
    EXPECT_TRUE(shop.Add<ShopDoor>().HadBase);
}

TEST(ScopeSetupTests, OverlappingLoadsEachGiveTheirOwnParentAndRows) {
    const TemporaryFolder folder;
    const std::string names[] = {"First", "Second"};
    for (const auto& name : names)
        folder.Write("Scenes/" + name + ".json", R"({"objects": [{"components": [{"type": "ShopScope"}]},
            {"components": [{"type": "ShopScope", "buildsItself": false}]}]})");
    Engine engine(folder.Path);
    engine.Get<ComponentTypes>().Add<ShopScope>();
    auto& scenes = engine.Get<Scenes>();
    const OwnedScope parents[] = {Scope::New(&engine.GetScope()), Scope::New(&engine.GetScope())};
    // Both loads are under way before the step, so the parent and value of one must not reach the
    // other. The lambda copies i because it may run after the loop variable is gone.
    for (const int i : {0, 1})
        scenes
            .Load(names[i], LoadMode::Additive, Activation::AtOnce, Uncancellable,
                  {*parents[i], [i](Scope& scope) { scope.RegisterValue(i); }})
            .Forget();
    engine.Step();

    for (const int i : {0, 1}) {
        const auto roots = scenes.Find(names[i])->Roots();
        // This scope did not build itself, and must still get what its own load was given.
        roots[1]->Find<ShopScope>()->Build();
        for (const SceneObject* root : roots) {
            Scope& scope = *root->Find<ShopScope>()->Container();
            EXPECT_EQ(scope.Parent(), parents[i].get());
            EXPECT_EQ(scope.Get<int>(), i);
        }
        // Made after the load, so neither its parent nor its value applies, even below a root that
        // has them.
        const auto& later = scenes.Create("Later", roots[0]).Add<ShopScope>();
        EXPECT_EQ(later.Container()->Parent(), &engine.GetScope());
        EXPECT_EQ(later.Container()->Find<int>(), nullptr);
    }
}

}  // namespace
