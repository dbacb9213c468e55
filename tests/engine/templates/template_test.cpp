/*
 * Checks how objects and components come to be from XML: values are read into fields, references
 * bound, templates nested and changed, and mistakes told in the log. The components at the top
 * name their fields in Describe, and those names are what the texts use as attributes or child
 * elements. Tests build objects with TestContent or Instantiate and look into the components.
 * Taking the log also empties it, so an empty list means that nothing has gone wrong since the
 * last look.
 */
#include "engine/templates/template.h"

#include "engine/base/curve.h"
#include "engine/content.h"

using namespace engine;

namespace {

// The texts use the enumerators' names and one expected message the type's name, so renaming any
// of them breaks tests.
enum class ChestType { Low, Regular, Top };

struct Lamp : Component {
    float light = 1;
    void Describe(Fields& fields) override { fields("light", light); }
};

// An Embedded is no component: it lives inside a field of one, and the word in kind chooses the
// class. Its lamp is a plain field rather than an optional one, so leaving it out is logged as
// missing.
struct FadeAnimation : Embedded {
    float time = 0.5f;
    Ref<Lamp> lamp;
    void Describe(Fields& fields) override {
        fields("time", time);
        fields("lamp", lamp);
    }
};

struct MoveAnimation : Embedded {
    Vec3 way{0};
    void Describe(Fields& fields) override { fields("way", way); }
};

// Serves both as an element of a list in Chest and as an asset with a file of its own. A field
// that the text leaves out keeps its default, so chance stays 1.
struct Drop {
    int item = 0;
    float chance = 1;
    void Describe(Fields& fields) {
        fields("item", item);
        fields("chance", chance);
    }
};

// Has a field of each kind that a text can fill, so that one object can test them together.
struct Chest : Component {
    std::string title = "none";
    ChestType type = ChestType::Low;
    bool locked = false;
    std::int64_t gold = 0;
    Vec3 size{1};
    Color color;
    LayerMask layers;
    Curve curve;
    std::vector<int> ids;
    std::vector<std::string> lines;
    std::vector<Drop> drops;
    // Holds the base class, so the text has to name the kind; the tests cast back to the concrete
    // class.
    std::unique_ptr<Embedded> animation;
    std::vector<std::unique_ptr<Embedded>> animations;
    Ref<SceneObject> lid;
    Ref<Lamp> lamp;
    std::vector<Ref<Lamp>> lamps;

    void Describe(Fields& fields) override {
        fields("title", title);
        fields("type", type);
        fields("locked", locked);
        fields("gold", gold);
        fields("size", size);
        fields("color", color);
        fields("layers", layers);
        fields("curve", curve);
        fields("ids", ids);
        fields("lines", lines);
        fields("drops", drops);
        fields("animation", animation);
        fields("animations", animations);
        // Optional references may stay empty without a log line. Many chests in these tests have
        // no lid or lamps, and their logs must stay empty.
        fields.Optional("lid", lid);
        fields.Optional("lamp", lamp);
        fields.Optional("lamps", lamps);
    }
};

// Has a title like the window that contains it, which shows that the search for a nested field
// begins at the object of the outer field.
struct Tab {
    Ref<SceneObject> title;
    void Describe(Fields& fields) { fields("title", title); }
};

struct Window : Component {
    Ref<SceneObject> title;
    Ref<Lamp> closeButton;
    std::vector<Ref<SceneObject>> slots;
    Tab stats;
    void Describe(Fields& fields) override {
        fields("title", title);
        fields("closeButton", closeButton);
        fields("slots", slots);
        fields("stats", stats);
    }
};

// Filled by Created in the order of the calls; the test clears it first, as it outlives the
// fixture.
std::vector<std::string> steps;

struct Witness : Component {
    Ref<Witness> other;
    int number = 0;
    void Describe(Fields& fields) override {
        fields.Optional("other", other);
        fields("number", number);
    }
    void Created() override {
        // Tells two failures apart: -1 if the reference is not bound yet, 0 if the other's number
        // has not been read yet.
        steps.push_back(std::to_string(number) + " sees " + std::to_string(other ? other->number : -1));
    }
};

/// Templates may name each other in a circle, as a nest and its rats do.
struct Spawner : Component {
    Asset<Template> spawned;
    Asset<Drop> drop;
    void Describe(Fields& fields) override {
        fields("spawned", spawned);
        fields("drop", drop);
    }
};

void AddTestComponents(ComponentList& list) {
    // Components are written as elements with their type's name, while kinds are the words allowed
    // in a kind attribute, hence two lists.
    list.Add<Lamp, Chest, Window, Witness, Spawner>();
    list.AddKinds<FadeAnimation, MoveAnimation>();
}

class Templates : public testing::Test {
protected:
    Templates() {
        Components::Register(AddTestComponents);
        // Gives the words Wall and Door their numbers, so that texts can name layers 8 and 9.
        const EnumWord names[] = {{"Wall", 8}, {"Door", 9}};
        Layers::SetNames(names);
    }
    TestContent content;
};

}  // namespace

TEST_F(Templates, GiveEveryKindOfValue) {
    SceneObject& object = content.Place(R"(
        <Object name="ChestLow" layer="Door" tag="loot" position="1 2 3" rotation="0 90 0" scale="2 2 2">
          <Chest title="a, b" type="Top" locked="true" gold="-9000000000" size="1 0.5 2" color="#FF000080"
                 layers="Wall, Door" curve="0 1 0" ids="3, 4,5" lamps="Lamps/*" lid="Lid">
            <lines><Line>one, two</Line><Line> three </Line></lines>
            <drops><Drop item="7"/><Drop item="8" chance="0.5"/></drops>
            <animation kind="FadeAnimation" time="2" lamp="Lamps/B"/>
            <animations><Item kind="MoveAnimation" way="0 1 0"/><Item kind="FadeAnimation" lamp="A"/></animations>
          </Chest>
          <Object name="Lid" active="false"/>
          <Object name="Lamps">
            <Object name="A"><Lamp/></Object><Object name="Empty"/><Object name="B"><Lamp enabled="false"/></Object>
          </Object>
        </Object>)");
    // Comes first because a value that could not be read has left a line here, which tells more
    // than the comparisons below.
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
    EXPECT_EQ(object.Layer(), 9);
    EXPECT_EQ(object.Tag(), "loot");
    EXPECT_EQ(object.Position(), Vec3(1, 2, 3));
    // Turning by 90 degrees about y brings forward onto x. The sines are rounded, hence the
    // tolerance.
    EXPECT_NEAR(object.Forward().x, 1, 1e-5);
    EXPECT_EQ(object.Scale(), Vec3(2));

    const Chest& chest = *object.Find<Chest>();
    EXPECT_EQ(chest.title, "a, b");
    EXPECT_EQ(chest.type, ChestType::Top);
    EXPECT_TRUE(chest.locked);
    // Below the least 32-bit number, -2147483648, so this fails if the value passes through an
    // int.
    EXPECT_EQ(chest.gold, -9'000'000'000);
    EXPECT_EQ(chest.size, Vec3(1, 0.5f, 2));
    // The last two digits are alpha: 80 in hexadecimal is 128 of 255.
    EXPECT_EQ(chest.color, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(chest.layers, (LayerMask{8, 9}));
    // The middle one of the three values 0 1 0 is met halfway.
    EXPECT_EQ(chest.curve.At(0.5f), 1);
    EXPECT_EQ(chest.ids, (std::vector{3, 4, 5}));
    // Lists of numbers are split at commas, but a text written as an element of its own keeps its
    // comma and loses only the spaces around it.
    EXPECT_EQ(chest.lines, (std::vector<std::string>{"one, two", "three"}));
    ASSERT_EQ(chest.drops.size(), 2u);
    EXPECT_EQ(chest.drops[0].chance, 1);
    EXPECT_EQ(chest.drops[1].item, 8);
    // The star takes the children of Lamps that have a Lamp, in order: Empty is passed over
    // without a log line, and B counts although its lamp is disabled.
    ASSERT_EQ(chest.lamps.size(), 2u);
    EXPECT_FALSE(chest.lamps[1]->IsEnabled());
    EXPECT_EQ(chest.lid->Path(), "ChestLow/Lid");
    EXPECT_FALSE(chest.lid->IsActive());
    EXPECT_EQ(dynamic_cast<FadeAnimation&>(*chest.animation).lamp, chest.lamps[1]);
    EXPECT_EQ(dynamic_cast<MoveAnimation&>(*chest.animations.at(0)).way, Vec3(0, 1, 0));
    // The text says just A, without the path, so a lone name is found deeper in the tree as well.
    EXPECT_EQ(dynamic_cast<FadeAnimation&>(*chest.animations.at(1)).lamp, chest.lamps[0]);
}

TEST_F(Templates, CallNoStepBeforeEverythingExists) {
    steps.clear();
    content.Place(R"(
        <Object name="A"><Witness number="1" other="C"/>
          <Object name="B"><Witness number="2" other="A"/></Object>
          <Object name="C"><Witness number="3" other="."/></Object>
        </Object>)");
    // The first witness refers to C, which comes last in the text. It can see the 3 only if all
    // objects exist, all fields are read and all references are bound before the first Created. A
    // dot means the object itself.
    EXPECT_EQ(steps, (std::vector<std::string>{"1 sees 3", "2 sees 1", "3 sees 3"}));
}

TEST_F(Templates, FindReferencesBelowTheObjectFirstAndThenOutward) {
    const SceneObject& room = content.Place(R"(
        <Object name="Room">
          <Object name="Deep"><Object name="Lamp"><Lamp light="1"/></Object></Object>
          <Object name="Lamp"><Lamp light="2"/></Object>
          <Object name="Left"><Chest lamp="Lamp"/></Object>
          <Object name="Right"><Chest lamp="Lamp"/><Object name="Lamp"><Lamp light="3"/></Object></Object>
          <Object name="Far"><Chest lamp="Deep/Lamp"/></Object>
        </Object>)");
    // Left has nothing below it, so the search goes on from Room. There the lamp directly below
    // wins over the one in Deep, although that one comes first in the text.
    EXPECT_EQ(room.FindNamed("Left")->Find<Chest>()->lamp->light, 2);
    // Right has a Lamp of its own below it, which hides the one in the room.
    EXPECT_EQ(room.FindNamed("Right")->Find<Chest>()->lamp->light, 3);
    // A path is looked up like a name: Deep is not below Far, but it is below Room.
    EXPECT_EQ(room.FindNamed("Far")->Find<Chest>()->lamp->light, 1);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
}

TEST_F(Templates, BindReferencesByTheFieldsName) {
    // The references are not written out; each is found by its field's name, with the first letter
    // large as in CloseButton. The root attribute limits the search to Window, so the Title beside
    // it does not count.
    const SceneObject& gui = content.Place(R"(
        <Object name="GUI"><Window root="Window"/>
          <Object name="Title"/>
          <Object name="Window">
            <Object name="Stats"><Object name="Title"/></Object>
            <Object name="Panel"><Object name="Title"/><Object name="CloseButton"><Lamp/></Object></Object>
            <Object name="Slots"><Object name="1"/><Object name="2"/></Object>
          </Object>
        </Object>)");
    const Window& window = *gui.Find<Window>();
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
    // Found below Stats, the object that fits the field stats, and not in the panel, which has a
    // Title too.
    EXPECT_EQ(window.stats.title->Path(), "GUI/Window/Stats/Title");
    EXPECT_EQ(window.closeButton->Object().Path(), "GUI/Window/Panel/CloseButton");
    // A list of objects takes the children of the object with the field's name, in their order.
    ASSERT_EQ(window.slots.size(), 2u);
    EXPECT_EQ(window.slots[1]->Name(), "2");
}

TEST_F(Templates, ChangeTheTemplatesTheyUse) {
    content.Write("GUI/Button.xml", R"(
        <Object name="Button" layer="5" scale="2 2 2"><Chest title="button" gold="5" lamp="Label"/>
          <Object name="Frame"><Object name="Label"><Lamp light="1"/></Object></Object>
        </Object>)");
    // The second button changes a part of each sort: an attribute of the object, a field of an
    // existing component, a new component, an object deep inside and a new child. The first one
    // stays plain to show that the changes do not reach the template.
    const SceneObject& window = content.Place(R"(
        <Object name="Window">
          <Object template="GUI/Button"/>
          <Object template="GUI/Button" name="Close" position="1 0 0">
            <Chest title="close"/><Lamp light="7"/>
            <Change object="Label" active="false"><Lamp light="3"/></Change>
            <Object name="Mark"/>
          </Object>
        </Object>)");
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
    const SceneObject& plain = *window.FindNamed("Button");
    EXPECT_EQ(plain.Find<Chest>()->title, "button");
    EXPECT_EQ(plain.Find<Chest>()->lamp->light, 1);
    const SceneObject& close = *window.FindNamed("Close");
    // Layer and scale come from the template, since the user's text gives only name and position.
    EXPECT_EQ(close.Layer(), 5);
    EXPECT_EQ(close.LocalPosition(), Vec3(1, 0, 0));
    EXPECT_EQ(close.LocalScale(), Vec3(2));
    EXPECT_EQ(close.Find<Chest>()->title, "close");
    // Naming Chest again changes the one from the template rather than adding a second, so the
    // gold that is not mentioned stays 5.
    EXPECT_EQ(close.Find<Chest>()->gold, 5);
    // The template's reference to Label is bound to this button's own label, so it sees the
    // changed light.
    EXPECT_EQ(close.Find<Chest>()->lamp->light, 3);
    EXPECT_FALSE(close.Find<Chest>()->lamp->Object().IsActive());
    EXPECT_EQ(close.Find<Lamp>()->light, 7);
    // Frame from the template and the added Mark; the changed Label stays inside Frame.
    EXPECT_EQ(close.Children().size(), 2u);
}

TEST_F(Templates, ShareNothingBetweenInstances) {
    content.Write("Chest.xml",
                  "<Object><Chest><animation kind='MoveAnimation' way='1 0 0'/></Chest></Object>");
    const auto source = Assets::LoadNow<Template>("Chest");
    auto& first = dynamic_cast<MoveAnimation&>(*Instantiate(*source).Find<Chest>()->animation);
    SceneObject& parent = Scene::Create("Parent");
    parent.SetPosition({5, 0, 0});
    const SceneObject& second = Instantiate(*source, {7, 0, 0}, kNoRotation, &parent);
    // Changed only after the second instance exists, so a shared animation would show the 9 there.
    first.way = Vec3(9);
    EXPECT_EQ(dynamic_cast<MoveAnimation&>(*second.Find<Chest>()->animation).way, Vec3(1, 0, 0));
    // The text gives the object no name, so it takes that of its template.
    EXPECT_EQ(second.Name(), "Chest");
    // The place is given in the world: 7 less the parent's 5 leaves 2.
    EXPECT_EQ(second.LocalPosition(), Vec3(2, 0, 0));
}

TEST_F(Templates, BringAllAssetsTheyNameSoThatNothingIsReadLater) {
    content.Write("Nest.xml", "<Object><Spawner spawned='Rat'/></Object>");
    content.Write("Rat.xml", "<Object><Spawner spawned='Nest' drop='Tail'/></Object>");
    content.Write("Tail.xml", "<Drop item='9'/>");
    const auto nest = Assets::Load<Template>("Nest");
    Assets::FinishAll();
    ASSERT_EQ(nest.Status(), LoadStatus::Done);
    // Drops what nothing holds any more. Rat and Tail must survive through the nest alone, and
    // with the files overwritten below, reading one again could not give the expected values.
    Assets::ReleaseUnused();
    for (const char* file : {"Nest.xml", "Rat.xml", "Tail.xml"}) content.Write(file, "changed");

    const auto rat = Instantiate(*nest.Get()).Find<Spawner>()->spawned;
    ASSERT_TRUE(rat);
    const Spawner& spawner = *Instantiate(*rat).Find<Spawner>();
    // The circle closes on the same asset, not on a second copy of the nest.
    EXPECT_EQ(spawner.spawned, nest.Get());
    ASSERT_TRUE(spawner.drop);
    EXPECT_EQ(spawner.drop->item, 9);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
}

TEST_F(Templates, TellInOneLineWhatIsWrongAndLiveOn) {
    content.Write("A.xml", "<Object><Object template='B'/></Object>");
    content.Write("B.xml", "<Object><Object template='A'/></Object>");
    content.Write("Broken.xml", "<Object>\n</Objekt>");
    struct Case {
        const char* inside;
        const char* expected;
    };
    const Case cases[] = {
        {"<Trunk/>", "2: there is no component Trunk"},
        {"<Chest titel='x'/>", "2: 'Box' Chest.titel: is no value of it"},
        {"<Chest>\n<titel/></Chest>", "3: 'Box' Chest.titel: is no value of it"},
        {"<Chest type='Lov'/>", "2: 'Box' Chest.type: 'Lov' is no ChestType"},
        {"<Chest gold='1.5'/>", "2: 'Box' Chest.gold: '1.5' is no whole number of this size"},
        {"<Chest size='1 2'/>", "2: 'Box' Chest.size: '1 2' is no row of 3 numbers"},
        {"<Chest>\n<drops><D/>\n<D item='x'/></drops></Chest>",
         "4: 'Box' Chest.drops[1].item: 'x' is no whole number of this size"},
        {"<Chest lid='Lit'/>", "2: 'Box' Chest.lid: there is no object 'Lit'"},
        {"<Chest lamp='Lid'/>", "2: 'Box' Chest.lamp: 'Box/Lid' has no Lamp"},
        {"<Chest><animation kind='Fly'/></Chest>", "2: 'Box' Chest.animation.kind: there is no kind 'Fly'"},
        {"<Chest><animation kind='FadeAnimation'/></Chest>", "2: 'Box' Chest.animation.lamp: is missing"},
        {"<Object leyer='3'/>", "2: an object has no leyer '3'"},
        {"<Object layer='Dor'/>", "2: an object has no layer 'Dor'"},
        {"<Object template='None'/>", "2: template 'None': no such file"},
        {"<Object template='Broken'/>", "2: template 'Broken': line 2: Start-end tags mismatch"},
        {"<Object template='A'><Change object='X'/></Object>", "2: there is no object 'X' to change"},
        {"Hello", "2: text between the components"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.inside);
        const SceneObject& box =
            content.Place("<Object name='Box'>\n" + std::string(c.inside) + "<Object name='Lid'/></Object>");
        // Lid comes after the mistake, so finding it shows that the rest of the object was still
        // built.
        EXPECT_TRUE(box.FindNamed("Lid"));
        auto lines = content.TakeLog();
        // Using template A also reports its circle with B. That line is checked on its own at the
        // end and would spoil the count here.
        std::erase_if(lines,
                      [](const auto& line) { return line.find("in a circle: ") != std::string::npos; });
        ASSERT_EQ(lines.size(), 1u) << testing::PrintToString(lines);
        // Cuts off the file's name up to the first colon. If there is no colon, npos + 1 wraps to
        // 0 and the whole line is compared.
        EXPECT_EQ(lines[0].substr(lines[0].find(':') + 1), c.expected);
    }

    // Templates in a circle still load, and the line names B.xml, whose reference leads back to A.
    EXPECT_TRUE(Assets::LoadNow<Template>("A"));
    EXPECT_EQ(content.TakeLog(),
              std::vector<std::string>{"B.xml:1: templates use each other in a circle: A > B > A"});
}
