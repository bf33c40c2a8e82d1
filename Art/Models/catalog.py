"""Every kind of thing: the name of its file and its template, and the call that builds it."""
from buildings import *
from features import *
from furniture import *
from goods import *
from plants import *
from plots import *
from props import *
from town import sites

BUILDINGS = dict(
    Cafe=(cafe,), KivoMart=(mart,), Restaurant=(restaurant,), ClothingShop=(clothing_shop,), ClockTower=(tower,),
    HomeRose=(home, "rose", "plum", "teal"), HomeMint=(home, "mint", "brick", "coral"), HomeSky=(home, "sky", "coral", "gold"),
    Library=(home, "lilac", "navy", "teal", "libros"), Bakery=(home, "peach", "orange", "brick", "panadería"),
    PostOffice=(home, "white", "gold", "blue", "correos"), CottagePeach=(cottage, "peach", "teal", "coral"),
    CottagePink=(cottage, "cream", "pink", "blue"), Windmill=(windmill,), Lighthouse=(lighthouse,), Bandstand=(bandstand,),
    BeachHutCoral=(beach_hut, "coral"), BeachHutBlue=(beach_hut, "blue"))

PLANTS = dict(
    Tree=(tree, "green"), AppleTree=(tree, "green", "tomato"), OrangeTree=(tree, "green", "orange"), BlossomTree=(tree, "pink"),
    AutumnTree=(tree, "gold"), WoodTree=(wood_tree, "green"), WoodTreeGold=(wood_tree, "gold"), WoodTreePink=(wood_tree, "pink"),
    Fir=(fir,), Palm=(palm,), BushWhite=(bush, "white"), BushGold=(bush, "gold"), BushPink=(bush, "pink"),
    Tulips=(tulips, "coral", "gold"), TulipsLilac=(tulips, "lilac", "white"), TulipsRed=(tulips, "tomato", "pink"),
    Daisies=(meadow, "white"), Buttercups=(meadow, "gold"), FlowerBed=(flower_bed, "pink", "white", "coral"), Sunflowers=(sunflowers,),
    PotPink=(pot, "pink"), PotGold=(pot, "gold"), Planter=(planter, "coral"), Lilies=(lilies,), Petals=(petals,), Mushrooms=(mushrooms,),
    Pumpkins=(vegetable_bed, "pumpkin"), Carrots=(vegetable_bed, "carrot"), Cabbages=(vegetable_bed, "cabbage"),
    Leaf=(leaf, "leaf"), LeafGold=(leaf, "orange"), LeafPink=(leaf, "pink"))

STREET = dict(
    Fountain=(fountain,), Well=(well,), Lamp=(lamp,), Bench=(bench,), Table=(table,), DiningTable=(table, "tomato"), Chair=(chair, "coral"),
    ChairGreen=(chair, "moss"), ParasolGold=(parasol, "gold"), ParasolTeal=(parasol, "teal"), Terrace=(terrace, 7.2, 2.9),
    MenuBoard=(menu,), AppleCrate=(crate, "tomato"), OrangeCrate=(crate, "orange"), LimeCrate=(crate, "lime"), GrapeCrate=(crate, "plum"),
    Barrel=(barrel,), BulletinBoard=(notice_board,), Fence=(fence,), Bridge=(bridge,), Pier=(pier,), Boat=(boat,), Sailboat=(sailboat,),
    Duck=(duck, "white"), Duckling=(duck, "gold"), Cat=(cat, "orange"), CatSlate=(cat, "slate"), Sheep=(sheep,), Dove=(dove,),
    Rocks=(rocks,),
    Bunting=(bunting, 2.9), FruitStall=(stall, "orange", "tomato", "gold", "lime"), FlowerStall=(stall, "pink", "coral", "white", "gold"),
    IceCreamCart=(ice_cream_cart,), Mailbox=(mailbox,), Signpost=(signpost,), Bicycle=(bicycle,), Balloons=(balloons,), Easel=(easel,),
    Scarecrow=(scarecrow,), Beehive=(beehive,), WateringCan=(watering_can,), WashingLine=(washing_line,), Swing=(swing,), Slide=(slide,),
    Seesaw=(seesaw,), ParkGate=(park_gate,), Ball=(beach_ball,), Sandcastle=(sandcastle,), Starfish=(starfish,),
    Blanket=(blanket, "coral"), Basket=(basket,), Guitar=(guitar,), Crab=(crab,), Shell=(shell,), DeckChair=(deck_chair, "blue"),
    Buoy=(buoy,), Gulls=(gulls,), Butterflies=(butterflies,))

TILES = dict(Cafe=("paving", "peach"), KivoMart=("white", "mint"), ClothingShop=("white", "blossom"), Restaurant=("cream", "clay"),
             BulletinBoard=("paving", "peach"))
PLOTS = dict(PlotSign=(plot_sign,), Timber=(timber,), Bricks=(bricks,), Wheelbarrow=(wheelbarrow,), Cone=(cone,))
for site in sites():
    PLOTS[site.key + "Plinth"] = plinth if site.key in TILES else park_plinth, site.width, site.depth, *TILES.get(site.key, ())
    if any(child.name == "Locked" for child in site.children):
        PLOTS[site.key + "Grass"] = plot_grass, site.width, site.depth
        PLOTS[site.key + "Ropes"] = plot_ropes, site.width, site.depth

FURNITURE = dict(
    CafeCounter=(counter, "teal", "straw"), KivoMartCounter=(counter, "leaf", "white"), RestaurantCounter=(counter, "brick", "white"),
    ClothingShopCounter=(counter, "plum", "white"), CafeMenu=(menu_card, "menú", "coral"), KivoMartMenu=(menu_card, "lista", "blue"),
    RestaurantMenu=(menu_card, "carta", "pine"), ClothingShopMenu=(menu_card, "moda", "teal"), Till=(till,), ShelfTeal=(shelf, "teal"),
    ShelfBlue=(shelf, "blue"), ShelfPine=(shelf, "pine"), ShelfLilac=(shelf, "lilac"), SideboardWood=(sideboard, "wood"),
    SideboardPine=(sideboard, "pine"), Ledge=(ledge,), DisplayTableWood=(display_table, "straw"), DisplayTablePink=(display_table, "pink"),
    CoffeeMachine=(coffee_machine,), Sofa=(sofa, "coral"), Stool=(stool, "teal"), HousePlant=(house_plant,), FloorLamp=(floor_lamp, "coral"),
    Clock=(clock,), Picture=(picture, "sky", "leaf"), PictureSunset=(picture, "coral", "deep"), Fridge=(fridge,),
    ShoppingCart=(shopping_cart,), Oven=(oven,), Pans=(pans,), MannequinCoral=(mannequin, "coral"), MannequinGold=(mannequin, "gold"),
    MannequinTeal=(mannequin, "teal"), ClothesRail=(clothes_rail, "coral", "gold", "teal", "blue"), Mirror=(mirror,),
    FittingRoom=(fitting_room,), SewingMachine=(sewing_machine,), RugCoral=(rug, "coral", "rose"), RugBlue=(rug, "blue", "sky"),
    RugGreen=(rug, "moss", "mint"), RugLilac=(rug, "pink", "lilac"))

GOODS = dict(
    Coffee=(coffee, "teal"), Cupcake=(cupcake,), Croissant=(croissant,), Cake=(cake, "butter", "pink"), ChocolateCake=(cake, "bark", "cocoa"),
    Bread=(bread,), Teapot=(teapot,), Jam=(jar, "tomato"), Honey=(jar, "gold"), Bottle=(bottle, "moss", "cream"), Milk=(bottle, "white", "blue"),
    Juice=(bottle, "orange", "leaf"), Cereal=(cereal, "coral"), CerealTeal=(cereal, "teal"), Cheese=(cheese,), Eggs=(eggs,),
    Watermelon=(watermelon,), Paella=(paella,), Pizza=(pizza,), Soup=(soup,), Fish=(fish,), Candle=(candle,), CookingPot=(cooking_pot,),
    Vase=(vase,), Books=(books,), Hat=(hat, "straw", "tomato"), HatPink=(hat, "pink", "plum"), Shoes=(shoes, "tomato"), Boots=(shoes, "blue"),
    Sweaters=(sweaters, "blue", "white", "teal"), SweatersWarm=(sweaters, "coral", "gold", "pink"), Handbag=(handbag, "orange"))

ACTIVITIES = dict(
    Note=(note,), ReadingSign=(reading_sign,), Letter=(letter,), Gem=(gem,), GemBox=(gem_box,), FlashcardStage=(flashcard_stage,),
    Card=(card, "coral"), Yard=(yard,), SortingBin=(sorting_bin,), TopicSign=(topic_sign,), WordToken=(word_token,))

FOLDERS = dict(Buildings=BUILDINGS, Plants=PLANTS, Street=STREET, Plots=PLOTS, Furniture=FURNITURE, Goods=GOODS, Activities=ACTIVITIES)
CALLS = {kind: call for folder in FOLDERS.values() for kind, call in folder.items()}


def build(kind):
    make, *arguments = CALLS[kind]
    return make(*arguments)


def standing(layout):
    """The models that are always there, with their matrices: their shade can be baked into the ground."""
    found = [(build(kind), place) for kind, place in layout.things(leave_out=("Locked", "UnlockedProps"))
             if kind in CALLS and kind not in ("Gulls", "Butterflies")]
    return found + [(part, place @ offset) for model, place in found for part, offset in model.pieces]
