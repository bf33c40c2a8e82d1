"""The four shops from inside. The camera looks in through the front wall, which can only be seen from within."""
from buildings import awning, door, porthole, sign, window
from furniture import COUNTER, SHELVES
from kit import *
from layout import Place
from town import seat

SIDE, BACK, FRONT, HEIGHT = 4.7, 5, -13, 12
STYLES = dict(  # floor, wallpaper's stripes, panelling, awning, sign
    Cafe=(None, ("cream", mix("cream", "butter", .45)), "teal", "coral", ("café", "pine", 2.3, 1.05)),
    KivoMart=(("white", "mint"), (mix("butter", "cream", .25), mix("butter", "cream", .6)), "blue", "leaf", ("mercado", "tomato", 3.3, .86)),
    Restaurant=(("cream", "clay"), ("white", "cream"), "brick", "gold", ("restaurante", "tomato", 4.5, .86)),
    ClothingShop=(("white", mix("lilac", "white", .45)), ("blossom", mix("blossom", "white", .5)), "plum", "iris", ("ropa", "teal", 2.4, 1.05)))


def floor(tiles):
    def tile(x0, x1, y0, y1, paint):
        quilt([[(x0, a, 0), (x1, a, 0), (x1, b, 0), (x0, b, 0)] for ys in [spread(round((y1 - y0) / .6) + 1, y0, y1)]
               for a, b in zip(ys, ys[1:])], paint)
    xs = spread(15 if tiles else 20, -SIDE, SIDE)
    for i, (left, right) in enumerate(zip(xs, xs[1:])):
        ys = spread(28, FRONT, BACK) if tiles else [FRONT, *(y + i * 5 % 3 * .7 for y in spread(7, FRONT + 1, BACK - 2)), BACK]
        for j, (near, far) in enumerate(zip(ys, ys[1:])):
            paint = vary(tiles[(i + j) % 2], .06) if tiles else vary(mix("straw", "paving", .35), .14)
            tile(left + .012, right - .012, near + .012, far - .012, paint)
    flat([(-SIDE, FRONT, -.02), (SIDE, FRONT, -.02), (SIDE, BACK, -.02), (-SIDE, BACK, -.02)], tiles[1] if tiles else "wood")


def wall(length, stripes, panels, thick=True):
    """Faces -y. Without `thick` it has no part that could be seen from behind."""
    xs = spread(round(length / .47) + 1, -length / 2, length / 2)
    for i, (left, right) in enumerate(zip(xs, xs[1:])):
        sheet([[(left, 0, z), (right, 0, z)] for z in (1.2, 2, 2.8, 3.8, 5.7, HEIGHT)], stripes[i % 2], glow=.7)
        sheet([[(left, 0, z), (right, 0, z)] for z in (0, .5, 1.2)], lighter(panels, .3 + i % 2 * .08), glow=.6)
    if thick:
        for z, size in ((0, .2), (1.15, .12), (5.95, .22)):
            box((length, .14, size), (0, -.02, z), "white", 0, glow=.6)
        for i, x in enumerate(xs[:-1]):
            flat([(x + .04, -.1, 5.87), (x + .235, -.14, 5.43), (x + .43, -.1, 5.87)], ["coral", "gold", "teal", "white", "pink"][i % 5], glow=.7)


def curtained_window(x, z, paint):
    window(x, z, None, "pink", 1.2, 1.6)
    tube([(x - 1, -.2, z + 1.8), (x + 1, -.2, z + 1.8)], .04, "wood")
    for side in (-1, 1):
        rows = [[(x + side * (.95 - u * width), -.2 + .04 * sin(u * 14), z + h) for u in spread(8, 0, 1)[::-side]]
                for h, width in ((-.1, .35), (.55, .2), (1.2, .45), (1.8, .65))]
        sheet(rows, paint, sharp=180, glow=.5)


def interior(name, standing):
    tiles, stripes, panels, accent, (text, board, width, size) = STYLES[name]
    middle, depth = (BACK + FRONT) / 2, BACK - FRONT
    with Model("Floor") as ground:
        floor(tiles)
    with Model("Walls") as walls:
        with at(0, BACK):
            wall(2 * SIDE, stripes, panels)
        for turn in (90, -90):
            with at(0, middle, turn=turn), at(0, SIDE):
                wall(depth, stripes, panels)
        with at(0, FRONT, turn=180):
            wall(2 * SIDE, stripes, panels, thick=False)
    with Model("Fittings") as fittings:
        with at(0, BACK):
            awning(4.5, 4.1, accent, .8)
            sign(text, 4.75, board, width, size)
            for x in (-2.9, 0, 2.9):
                porthole(x, 7, .55)
        for turn in (90, -90):
            with at(0, middle, turn=turn), at(0, SIDE):
                for x in (-5.4, -1.8, 1.8, 5.4):
                    curtained_window(x, 1.9, accent)
        with at(0, FRONT, turn=180):
            door(0, accent)
    around_floor = [*standing, (walls, Matrix())]
    node("Floor", ground.bake(around_floor, reach=1.1, strength=.7, floor=False, itself=False, rays=32).mesh("Ground"))
    node("Walls", walls.bake([*standing, (fittings, Matrix())], reach=.9, strength=1, itself=False, rays=32).mesh("Ground"))
    node("Fittings", fittings.bake(strength=.3, floor=False).mesh("Ground"))


def load(carrier, z, reach, *kinds, y=0):
    for kind, x in zip(kinds, spread(len(kinds), -reach, reach)):
        if kind:
            carrier.carry(kind, x, y, z)


def shelf(props, kind, x, y, turn, *rows):
    place = props.put(kind, x, y, turn)
    for z, row in zip(SHELVES, rows):
        load(place, z, .12 + .15 * len(row), *row, y=-.06)


def room(name, readings):
    """What all four share. Returns the room and the group for its furniture."""
    place = Place("Room")
    place.put(name + "Room", name="Shell")
    props = place.group("Props")
    place.put(name + "Menu", 1.05, 1.75, -8, z=COUNTER, name="Menu")
    spots, blocks = place.group("Spots"), place.group("Blocks")
    spots.spot("Shopkeeper", "Shopkeeper", 0, 3, z=.35)  # on an unseen step, so that gestures clear the counter
    for i, (x, y) in enumerate(readings):
        spots.spot("Reading", f"Reading{i + 1}", x, y)
    for i, (x, y) in enumerate(((.7, -1.3), (-.3, -3), (-.6, -5.6))):
        spots.spot("Visitor", f"Visitor{i + 1}", x, y)
    blocks.block("Ground", 0, (BACK + FRONT) / 2, 2 * SIDE, BACK - FRONT, 1, -1)
    return place, props


def cafe():
    place, props = room("Cafe", [(-.9, -.9), (1.3, -5.4)])
    put = props.put
    load(put("CafeCounter", 0, 1.9), COUNTER, 1.7, "Cake", "Croissant", None, None, None, "Till")
    load(put("SideboardWood", 0, 4.55), 1.15, 1.35, "CoffeeMachine", None, "Teapot", "Coffee", "ChocolateCake")
    load(put("Ledge", -1, BACK, z=2.4), 0, .55, "Jam", "Honey", "Jam", y=-.22)
    load(put("Ledge", 1, BACK, z=2.4), 0, .55, "Coffee", "Milk", "Coffee", y=-.22)
    shelf(props, "ShelfTeal", -3.3, 4.6, 0, ["Bread"] * 3, ["Croissant", "Cupcake", "Croissant"], ["Cupcake", "Cake", "Cupcake"])
    put("Sofa", 3.35, 4.3)
    put("Cat", 2.95, 4.15, -15, .85, .6)
    put("Picture", 3.35, BACK, z=2.2)
    put("Clock", -3.3, BACK, z=3.3)
    put("FloorLamp", 3.9, 2.4)
    put("HousePlant", -4, 1.1)
    put("RugCoral", 0, -1.2, scale=1.05)
    seat(props, -2.9, -.6, 35, "Table", "Chair", "Coffee", "Cupcake")
    seat(props, 2.9, -.3, -35, "Table", "Chair", "Teapot", "Coffee")
    seat(props, -2.4, -4.2, 20, "Table", "Chair", "Vase", "Croissant")
    seat(props, 2.4, -3.8, -25, "Table", "Chair", "Books", "Coffee")
    put("Guitar", -4.2, -2.4, 50)
    seat(props, -1.3, -7.6, 8, "Table", "Chair", "ChocolateCake", "Coffee")
    put("PotPink", 2.6, -6.6)
    put("MenuBoard", 1.7, -7.8, -10)
    for x in (-3.8, 3.8):
        put("HousePlant", x, -6.6)
    return place


def mart():
    place, props = room("KivoMart", [(-1.2, .2), (.8, -5.6)])
    put = props.put
    load(put("KivoMartCounter", 0, 1.9), COUNTER, 1.7, "Eggs", "Cheese", None, None, None, "Till")
    shelf(props, "ShelfBlue", -1.08, 4.6, 0, ["Juice"] * 4, ["Cereal", "CerealTeal"] * 2, ["Jam", "Honey"] * 2)
    shelf(props, "ShelfBlue", 1.08, 4.6, 0, ["Bread", None, "Bread"], ["Milk"] * 4, ["CerealTeal", "Cereal"] * 2)
    place.put("Television", 3.25, 3.5, -14)
    put("Fridge", -3.2, 4.45)
    put("Clock", -3.3, BACK, z=3.1)
    put("PictureSunset", 3.4, BACK, z=3.4)
    put("Barrel", -4.1, 3.2)
    put("RugBlue", 0, -1.4, scale=.95)
    for i, (left, right) in enumerate((("AppleCrate", "OrangeCrate"), ("LimeCrate", "GrapeCrate"))):
        put(left, -3.7, 1 - i * 1.5, 8)
        put(right, -2.6, 1.15 - i * 1.5, 8)
    table = put("DisplayTableWood", -2.7, -3.6)
    load(table, .68, .4, "Watermelon", "Watermelon", y=.25)
    load(table, .68, .35, "Cheese", "Eggs", y=-.4)
    table = put("DisplayTableWood", 2.7, -3.2)
    load(table, .68, .45, "Juice", "Milk", "Juice", y=.3)
    load(table, .68, .35, "Bread", "Bread", y=-.35)
    put("ShoppingCart", 2.3, -5.6, 20)
    put("Basket", 3.9, .2, -20, 1.2)
    put("Stool", 3.9, 1.4)
    put("CatSlate", -2, -5.8, 15)
    for x, kind in ((-2.1, "OrangeCrate"), (-1, "AppleCrate"), (1.6, "LimeCrate")):
        put(kind, x, -7.9)
    put("PotGold", 2.6, -7.7)
    for x in (-3.9, 3.9):
        put("HousePlant", x, -5.8)
    return place


def restaurant():
    place, props = room("Restaurant", [(-.9, -.9), (1.2, -5.8)])
    put = props.put
    load(put("RestaurantCounter", 0, 1.9), COUNTER, 1.7, "Paella", "Soup", None, None, None, "Till")
    load(put("SideboardPine", 0, 4.55), 1.15, 1.4, "CookingPot", "Bread", None, "Cheese", "CookingPot")
    put("Pans", -1, BACK, z=2.75)
    load(put("Ledge", 1.05, BACK, z=2.35), 0, .55, "Bottle", "Honey", "Bottle", y=-.22)
    put("Oven", -3.3, 4.1, 8)
    shelf(props, "ShelfPine", 3.3, 4.6, 0, ["Bottle"] * 4, ["Soup"] * 3, ["Jam", "Bottle", "Honey", "Bottle"])
    put("PictureSunset", 3.3, BACK, z=3.1)
    put("Barrel", 4, 2.9)
    put("AppleCrate", -3.9, 2.1, 25, .9)
    put("FloorLamp", -4.15, 1.1)
    put("RugGreen", 0, -1.4)
    seat(props, -2.9, -.6, 35, "DiningTable", "ChairGreen", "Pizza", "Candle")
    seat(props, 2.9, -.5, -35, "DiningTable", "ChairGreen", "Fish", "Bottle")
    seat(props, -2.4, -4.2, 20, "DiningTable", "ChairGreen", "Soup", "Vase")
    seat(props, 2.4, -3.9, -25, "DiningTable", "ChairGreen", "Paella", "Candle")
    seat(props, 1.3, -7.8, -8, "DiningTable", "ChairGreen", "Pizza", "Bottle")
    put("Planter", -2.3, -6.9, 8)
    put("MenuBoard", -1.4, -8.2, 10)
    for x in (-3.9, 3.9):
        put("HousePlant", x, -6.6)
    return place


def clothing_shop():
    place, props = room("ClothingShop", [(-1.2, .2), (1.1, -5.6)])
    put = props.put
    load(put("ClothingShopCounter", 0, 1.9), COUNTER, 1.6, "SewingMachine", None, None, None, None, "Till")
    shelf(props, "ShelfLilac", -1.08, 4.6, 0, [None, "Boots", "Shoes"], ["Sweaters", "SweatersWarm", "Sweaters"], ["Hat", "HatPink"])
    shelf(props, "ShelfLilac", 1.08, 4.6, 0, ["SweatersWarm", "Sweaters", "SweatersWarm"], ["Boots", "Shoes", "Boots"],
          ["Handbag", "HatPink", "Handbag"])
    put("FittingRoom", -3.35, 4.3)
    put("Mirror", 3.3, 4.2, -14)
    put("Picture", 3.3, BACK, z=3)
    put("Clock", -3.3, BACK, z=3.6)
    put("FloorLamp", 4.1, 3)
    put("RugLilac", 0, -1.4, scale=1.05)
    put("MannequinCoral", 2.9, .7, -15)
    put("MannequinGold", 3.7, -.4, -25)
    put("ClothesRail", -3.15, .2, 22)
    put("ClothesRail", 2.6, -3.6, -24)
    table = put("DisplayTablePink", -2.6, -3.3)
    load(table, .68, .38, "Sweaters", "Hat", y=.3)
    load(table, .68, .35, "Shoes", "Handbag", y=-.38)
    put("Stool", 2.7, 2.9)
    put("Stool", -2.4, -5.8)
    put("Cat", -2.4, -5.8, 15, .85, .45)
    put("MannequinTeal", 2.2, -7.4, -10)
    load(put("DisplayTablePink", -1.1, -8), .68, .4, "SweatersWarm", "Boots")
    for x in (-3.9, 3.9):
        put("HousePlant", x, -6)
    return place


PLANS = dict(Cafe=cafe, KivoMart=mart, Restaurant=restaurant, ClothingShop=clothing_shop)
