#include "items/dressing/appearance.h"

#include "core/files/game_log.h"
#include "items/dressing/beast_appearance.h"
#include "items/dressing/face_manager.h"
#include "items/item_scene.h"

using namespace engine;

namespace {

/// A figure with an inventory of its own.
struct Wearer : Component {
    void Describe(Fields& fields) override { fields("appearance", appearance); }
    void Created() override {
        appearance->Init(*Object().FindNamed("Root"), inventory, GameLayer::PlayerDressedItem);
    }

    HumanInventory inventory{{4, 20, true}};
    std::unique_ptr<Appearance> appearance = std::make_unique<Appearance>();
};

/// Items 1 sword, 2 shield, 3 cap, 4 coat, 5 trousers, 6 high boots, 7 a coat for somebody with a tail.
struct Dressing : testing::Test, ItemScene {
    Dressing() {
        LoadItems(
            "<Info id='1' type='Weapon' weaponType='Sword' address='Items/Sword'><WeaponInfo/></Info>"
            "<Info id='2' type='Shield' address='Items/Shield'><BackItemType>BigShield</BackItemType></Info>"
            "<Info id='3' type='Clothes' address='Items/Cap'><ClothesInfo type='Hat' "
            "is_skinned='false'/></Info>"
            "<Info id='4' type='Clothes' address='Items/Coat'><ClothesInfo type='Body'>"
            "<HideBodyParts parts='Body,Arms'/></ClothesInfo></Info>"
            "<Info id='5' type='Clothes' address='Items/Trousers'><ClothesInfo type='Pants'/></Info>"
            "<Info id='6' type='Clothes' address='Items/Boots'><ClothesInfo type='Shoes'><Boots "
            "height='High'/>"
            "</ClothesInfo></Info>"
            "<Info id='7' type='Clothes' address='Items/TailCoat'><ClothesInfo type='Body'>"
            "<HideBodyParts parts='Body'/></ClothesInfo></Info>");
        BackItemSettingsManager::Reset();
        BackItemSettingsManager::Load(
            ParseDocument("<BackItemSettings><Settings type='BigShield'><Position>0 0 -1</Position>"
                          "<Scale>2 2 2</Scale></Settings></BackItemSettings>"));

        Components::Register([](ComponentList& list) { list.Add<Wearer>(); });
        content.Write("Materials/Palette.xml", "<Palette/>");
        content.Write("Skin.xml", Bending("spine"));
        content.Write("TailSkin.xml", Bending("tail"));
        const std::string loose = "itemRigidbody='.' dropColliders='.'/><Body/><SphereCollider/>";
        const std::string skin = "<SkinnedShape model='Skin'/>", bones = "<HumanClothesBonesHelper/>";
        content.Write("Items/Sword.xml", "<Object name='Sword'><Weapon " + loose + "</Object>");
        content.Write("Items/Shield.xml", "<Object name='Shield'><Shield " + loose + "</Object>");
        content.Write("Items/Cap.xml", "<Object name='Cap'><Clothes " + loose + "</Object>");
        for (const std::string name : {"Coat", "Boots"})
            content.Write("Items/" + name + ".xml", "<Object name='" + name + "'><Clothes " + loose + bones +
                                                        "<Object name='Look'>" + skin + "</Object></Object>");
        content.Write("Items/TailCoat.xml", "<Object name='TailCoat'><Clothes " + loose + bones +
                                                "<SkinnedShape model='TailSkin'/></Object>");
        content.Write("Items/Trousers.xml",
                      "<Object name='Trousers'><Pants highBootsObject='Tucked' lowBootsObject='Wide' "
                      "highBootsBonesHelper='High' lowBootsBonesHelper='Low' " +
                          loose + "<Object name='Low'>" + bones + "<Object name='Wide'>" + skin +
                          "</Object></Object><Object name='High'>" + bones +
                          "<Object name='Tucked' active='false'>" + skin + "</Object></Object></Object>");
        content.Write("Figure.xml",
                      "<Object name='Figure'><Wearer><appearance root='.'><poisonedAnimation "
                      "colorParameterName='tintColor' color2='0 1 0' changeCurve='0 1' duration='1'/>"
                      "</appearance></Wearer>"
                      "<Object name='BodyPart'><Shape/></Object><Object name='ArmsPart'><Shape/></Object>"
                      "<Object name='Root'><Object name='spine'><Object name='slot_head'/>"
                      "<Object name='slot_hand_r'/><Object name='slot_hand_l'/><Object name='slot_back'/>"
                      "</Object></Object></Object>");
    }

    static std::string Bending(const std::string& joint) {
        return "<Model><Joint name='" + joint + "'/><Box size='1 1 1' joints='" + joint + "'/></Model>";
    }
    Wearer& Figure() { return *Instantiate(*Assets::LoadNow<Template>("Figure")).Find<Wearer>(); }
    static void PutOn(Wearer& wearer, std::initializer_list<std::uint16_t> ids) {
        for (const std::uint16_t id : ids) wearer.inventory.AddClothes(NewItem(id));
    }
    static bool IsShown(const Wearer& wearer, std::string_view part) {
        return wearer.Object().FindNamed(part)->IsActive();
    }
    /// The names of the objects that hang directly on a bone.
    static std::string On(const Wearer& wearer, std::string_view bone) {
        std::string names;
        for (const SceneObject* object : wearer.Object().FindNamed(bone)->Children())
            if (object->Find<Item>()) names += object->Name() + " ";
        return names;
    }
    /// Objects of this name that are not in the pool.
    static int InUse(std::string_view name) {
        int count = 0;
        for (const Item* item : Scene::FindAll<Item>()) count += item->Object().Name() == name;
        return count;
    }
};

}  // namespace

TEST_F(Dressing, FollowsTheInventory) {
    Wearer& wearer = Figure();
    PutOn(wearer, {1, 2, 3, 4});
    EXPECT_TRUE(IsShown(wearer, "BodyPart"));  // as long as nothing covers it
    Arrive();
    EXPECT_EQ(On(wearer, "slot_hand_r") + On(wearer, "slot_hand_l") + On(wearer, "slot_head"),
              "Sword Shield Cap ");
    EXPECT_EQ(On(wearer, "Root"), "Coat ");
    EXPECT_FALSE(IsShown(wearer, "BodyPart") || IsShown(wearer, "ArmsPart"));
    auto* const coat = wearer.Object().FindBelow<SkinnedShape>();
    EXPECT_EQ(coat->Joints()[0], wearer.Object().FindNamed("spine"));
    EXPECT_EQ(coat->Object().Layer(), GameLayer::PlayerDressedItem);
    Weapon* const sword = wearer.appearance->Weapon();
    ASSERT_TRUE(sword);
    EXPECT_TRUE(sword->Object().Find<Body>()->IsKinematic());
    EXPECT_FALSE(sword->Object().Find<SphereCollider>()->IsEnabled());

    wearer.inventory.SetShieldPosition(ShieldPosition::OnBack);
    EXPECT_EQ(On(wearer, "slot_hand_l") + On(wearer, "slot_back"), "Shield ");
    EXPECT_EQ(wearer.appearance->Shield()->Object().LocalPosition(), Vec3(0, 0, -1));
    EXPECT_FALSE(wearer.appearance->IsShieldInHand());

    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Hat));
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Body));
    EXPECT_EQ(On(wearer, "slot_head") + On(wearer, "Root"), "");
    EXPECT_TRUE(IsShown(wearer, "BodyPart") && IsShown(wearer, "ArmsPart"));
}

TEST_F(Dressing, KeepsOnlyWhatIsStillWornWhenItArrives) {
    Wearer& wearer = Figure();
    const auto first = NewItem(4);
    wearer.inventory.AddClothes(first);
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Body));
    wearer.inventory.AddClothes(first);  // asked for twice
    Arrive();
    EXPECT_EQ(On(wearer, "Root"), "Coat ");
    EXPECT_EQ(InUse("Coat"), 1);

    Wearer& leaving = Figure();
    PutOn(leaving, {1, 6});
    leaving.Object().Destroy();
    Step(0.05f);
    Arrive();
    EXPECT_EQ(InUse("Sword") + InUse("Boots"), 0);
    PutOn(wearer, {1, 6});  // at once, from the pool
    EXPECT_EQ(On(wearer, "slot_hand_r") + On(wearer, "Root"), "Sword Coat Boots ");
}

TEST_F(Dressing, WornThingsLieLooseAsIfNobodyHadWornThem) {
    Wearer& wearer = Figure();
    PutOn(wearer, {2, 4, 5, 6});
    wearer.inventory.SetShieldPosition(ShieldPosition::OnBack);
    Arrive();
    const SceneObject* const worn_shield = &wearer.appearance->Shield()->Object();
    EXPECT_EQ(worn_shield->Scale(), Vec3(2));
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Body));
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Shield));
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Pants));

    for (const std::uint16_t id : {2, 4, 5}) {
        const auto data = NewItem(id);
        data->SetPosition({3, 0, 0});
        Item* loose = nullptr;
        ItemInfo::CreateItemObjectAsync(data, [&](LoadResult, Item* item) { loose = item; });
        ASSERT_TRUE(loose);  // the pool has it
        EXPECT_EQ(loose->Position(), Vec3(3, 0, 0));
        EXPECT_EQ(loose->Object().Scale(), Vec3(1));
        EXPECT_FALSE(loose->Object().Find<Body>()->IsKinematic());
        for (const auto* shape : loose->Object().FindAllBelow<SkinnedShape>()) {
            EXPECT_EQ(shape->Joints()[0], nullptr);
            EXPECT_EQ(shape->Object().Layer(), GameLayer::Item);
            EXPECT_NE(shape->Object().Name(), "Tucked");
        }
    }
}

TEST_F(Dressing, TrousersSuitTheBoots) {
    Wearer& wearer = Figure();
    PutOn(wearer, {5});
    Arrive();
    EXPECT_TRUE(IsShown(wearer, "Wide") && !IsShown(wearer, "Tucked"));
    PutOn(wearer, {6});
    EXPECT_TRUE(!IsShown(wearer, "Wide") && IsShown(wearer, "Tucked"));
    EXPECT_EQ(wearer.Object().FindNamed("Tucked")->Find<SkinnedShape>()->Joints()[0],
              wearer.Object().FindNamed("spine"));
    wearer.inventory.TakeItem(SlotOf(ClothesSlotsIndex::Shoes));
    EXPECT_TRUE(IsShown(wearer, "Wide") && !IsShown(wearer, "Tucked"));

    Wearer& late = Figure();
    PutOn(late, {6, 5});
    Arrive();
    EXPECT_TRUE(IsShown(late, "Tucked"));
}

TEST_F(Dressing, GoesOnWithoutAPieceThatDoesNotFit) {
    Wearer& wearer = Figure();
    Scene::Create("spine", wearer.Object().FindNamed("Root"));
    BoneCombiner twins(*wearer.Object().FindNamed("Root"));
    EXPECT_NE(folder.Log().find("another bone of the name of Figure/Root/spine"), std::string::npos);

    PutOn(wearer, {7, 1});
    Arrive();
    EXPECT_EQ(On(wearer, "Root") + On(wearer, "slot_hand_r"), "Sword ");
    EXPECT_TRUE(IsShown(wearer, "BodyPart"));
    EXPECT_NE(folder.Log().find("needs a bone that its wearer lacks: tail"), std::string::npos);
}

TEST_F(Dressing, ADroppedWeaponIsAgainAThingOfTheLevel) {
    Wearer& wearer = Figure();
    PutOn(wearer, {1});
    Arrive();
    EXPECT_EQ(wearer.appearance->Weapon()->Object().Layer(), GameLayer::PlayerDressedItem);
    Item* const dropped = wearer.appearance->TakeItemFromSlot(HumanSlotType::RightHand);
    ASSERT_TRUE(dropped);
    EXPECT_EQ(dropped->Object().Layer(), GameLayer::Item);
    EXPECT_FALSE(wearer.appearance->Weapon());
    wearer.inventory.TakeRightHandItem();
    EXPECT_EQ(InUse("Sword"), 1);  // the level has it now
}

TEST_F(Dressing, PoisonColoursSkinAndClothes) {
    Wearer& wearer = Figure();
    PutOn(wearer, {6});
    Arrive();
    wearer.appearance->PlayPoisonedAnimation();
    Frame::Step(0.5f);
    wearer.appearance->Update();
    for (const auto* shape : wearer.Object().FindAllBelow<Shape>())
        EXPECT_EQ(shape->ShownColor("tintColor", {}), (Color{0.5f, 1, 0.5f, 1})) << shape->Object().Path();
    Frame::Step(0.6f);
    wearer.appearance->Update();
    EXPECT_EQ(wearer.Object().FindBelow<Shape>()->ShownColor("tintColor", {}), (Color{0, 1, 0, 1}));
}

TEST_F(Dressing, BeastsWearWhatFitsTheirLevel) {
    struct Beast : Component {
        void Describe(Fields& fields) override { fields("beastAppearance", appearance); }
        std::unique_ptr<BeastAppearance> appearance = std::make_unique<BeastAppearance>();
    };
    Components::Register([](ComponentList& list) { list.Add<Beast>(); });
    content.Write("Items/Fur.xml",
                  "<Object name='Fur'><AssetsBase/><SimpleAIClothesBonesHelper/><SkinnedShape model='Skin'/>"
                  "</Object>");
    auto& object = content.Place(
        "<Object name='Beast'><Beast><beastAppearance><dressLists>"
        "<List targetLevel='#ul:1-5' itemKeys='Items/Cap'/>"
        "<List targetLevel='#ul:6-9' itemKeys='Items/Cap'/>"
        "<List targetLevel='#ul:1-9' itemKeys='Items/Coat, Items/Fur' isSkinned='true'/>"
        "</dressLists></beastAppearance></Beast><Object name='spine'/></Object>");
    BeastAppearance& appearance = *object.Find<Beast>()->appearance;
    appearance.Init(object);
    appearance.Dress(5);
    appearance.SetDressActive(0, false);
    EXPECT_FALSE(appearance.GetClothesParentBoneTransform(0));
    Arrive();
    EXPECT_EQ(appearance.GetClothesParentBoneTransform(0), &object);
    EXPECT_EQ(object.FindBelow<SkinnedShape>()->Joints()[0], object.FindNamed("spine"));
    SceneObject* const cap = appearance.Undress(0);
    ASSERT_TRUE(cap);
    EXPECT_FALSE(cap->IsActive());
    EXPECT_FALSE(cap->Parent() || appearance.Undress(0) || appearance.Undress(1));
}

TEST(Faces, AreReadOrSayWhatIsWrong) {
    struct Case {
        const char* face;
        const char* error;  // nothing when it can be read
    };
    const Case cases[] = {
        {"<Face id='7' skin='Pale'><!-- curls --><Any type='Hair' path='P' material='Red'/></Face>", ""},
        {"<Face id='7'/>", "FaceManager::Load: dublicate face id = 7\n"},
        {"<Face skin='Pale'/>", "FaceManager::Load: can't load face\nHumanFace::Load: wrong face id: 0\n"},
        {"<Face id='8'><E type='hair' path='P'/></Face>",
         "FaceManager::Load: can't load face\nHumanFace::Load: can't load face element\n"
         "FaceElement::Load: unknown face element type: hair\n"},
        {"<Face id='8'><E type='Beard'/></Face>",
         "FaceManager::Load: can't load face\nHumanFace::Load: can't load face element\n"
         "FaceElement::Load: prefab path shouldn't be null\n"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(LoadError(FaceManager::Load, ParseDocument("<Faces>" + std::string(c.face) + "</Faces>")),
                  c.error);
    const HumanFace* const face = FaceManager::GetFace(7);
    ASSERT_TRUE(face && face->FaceElements.size() == 1);
    EXPECT_EQ(face->FaceElements[0].Material, "Red");
    EXPECT_FALSE(FaceManager::GetFace(8));
}

TEST(ShippedTemplates, OfItemsAndEffectsAreSoundAndFitAHuman) {
    Assets::SetFolder("data");
    const PlayerFolder folder;
    GameLog::TakeEngineLines();
    const BoneCombiner human(
        *Instantiate(*Assets::LoadNow<Template>("Characters/HumanModel")).FindNamed("root"));
    for (const std::string kind : {"Items", "Projectiles", "VFX"}) {
        for (const auto& file : std::filesystem::directory_iterator("data/" + kind)) {
            if (file.is_directory()) continue;
            const std::string address = kind + "/" + file.path().stem().string();
            SCOPED_TRACE(address);
            const auto source = Assets::LoadNow<Template>(address);
            ASSERT_TRUE(source);
            const SceneObject& made = Instantiate(*source);
            EXPECT_TRUE(made.Find<AssetsBase>());
            EXPECT_EQ(kind == "Items", made.Find<Item>() != nullptr);
            for (auto* const clothes : made.FindAllBelow<ClothesBonesHelperBase>()) {
                EXPECT_GT(clothes->BonesCount(), 0);
                EXPECT_TRUE(human.PutOnClothes(*clothes));
            }
        }
    }
    EXPECT_FALSE(HasComplaints(folder)) << folder.Log();
    Scene::Reset();
}
