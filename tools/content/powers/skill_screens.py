"""The skills screen and the ability selection screen, laid out on the 1280 x 720 canvas."""
import fx
from gui.widgets import no_wider

OUTPUT = "gui/skills"

AMBER, MUTED, INSET = [0.96, 0.68, 0.24, 1], [0.72, 0.76, 0.83, 1], [0.09, 0.1, 0.14, 1]
TEXTS = dict(
    skills=64100,
    powers=64101,
    points=64102,
    reset=64103,
    empty=64104,
    choose=64105,
    nothing=64106,
    slots=64107,
    level=4039,
    close=4179,
)
UPGRADE, LIST = 64108, 92517
FIXED = {"m_Navigation": "None"}
PULSE = {"speed": 5, "toValue": [1.35, 1.35, 1.35]}
STARS = {"m_Sprite": "Assets/gui/icons/Star.asset", "m_Color": AMBER, "m_Burst": 36, "m_Size": 44, "m_Speed": 620, "m_Seconds": 1.1, "m_IsUnscaled": True}  # fmt: skip


def ui(name):
    return f"Assets/ui/{name}"


def place(x, y, width, height, anchor=(0.5, 0.5)):
    return {
        "RectTransform": {
            "m_AnchorMin": list(anchor),
            "m_AnchorMax": list(anchor),
            "m_AnchoredPosition": [x, y],
            "m_SizeDelta": [width, height],
        }
    }


def stretch(margin=0):
    return {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [1, 1], "m_SizeDelta": [-2 * margin, -2 * margin]}}


def widget(name, base, rect, *layers, components=None, **more):
    return fx.node(name, rect | (components or {}), *layers, base=ui(f"{base}.blueprint.json"), **more)


def label(name, rect, size=26, align="MiddleLeft", text=None, color=None, bold=False, smallest=None):
    look = (
        {"m_Text": "", "m_FontSize": size, "m_Alignment": align}
        | ({"m_SmallestSize": smallest} if smallest else {})
        | ({"m_Color": color} if color else {})
        | ({"m_Font": ui("Bold.asset")} if bold else {})
    )
    return widget(
        name, "Label", rect, components={"Text": look} | ({"LocalizedText": {"m_TextID": TEXTS[text]}} if text else {})
    )


def image(name, rect, sprite=None, color=(1, 1, 1, 1), **components):
    picture = {"m_Color": list(color), "m_IsHitTarget": False} | ({"m_Sprite": ui(sprite)} if sprite else {})
    return fx.node(name, rect | {"Image": picture} | components)


def button(name, rect, text, *layers, components=None, caption=None):
    """The screens move their own selection, so the focus must not move beside it."""
    changes = {
        "label": {"components": {"LocalizedText": {"m_TextID": TEXTS[text]}} | (caption or {})} if text else None
    }
    components = components or {}
    components |= {"Button": FIXED | components.get("Button", {})}
    return widget(name, "Button", rect, *layers, components=components, changes=changes)


def key_cap(name, action, x, y, anchor=(0.5, 0.5), devices=None):
    """The key or gamepad button of an action; x is its right edge."""
    only = {"ControllerElement": {"controllers": devices}} if devices else {}
    key = {"RectTransform": {"m_AnchoredPosition": [0, 0], "m_SizeDelta": [30, 30]}}
    cap = fx.node(
        f"{name}Key",
        place(0, 0, 0, 30)
        | {"InputHelper": {"inputActionName": action}, "PlatformElement": {"groups": ["PC", "Switch"]}},
        base="Assets/controls/KeyHint.blueprint.json",
        changes={"name": {"active": False}, "key": {"components": key}},
    )
    return fx.node(f"{name}Cap", place(x, y, 0, 30, anchor) | only, cap)


def scrolling(rect):
    padding = {"VerticalLayoutGroup": {"m_Padding": [7, 7, 7, 7]}}  # for the frame of the selected row
    return widget(
        "list",
        "List",
        rect,
        components={"AutoScrollToSelectedButton": {"Y_offset": -230}},
        changes={"content": {"components": padding}},
    )


def row(name, components, *layers):
    """A list row with an icon and a name."""
    parts = [
        image("icon", place(40, 0, 58, 58, (0, 0.5))),
        label("name", place(198, 0, 236, 74, (0, 0.5)), bold=True),
        *layers,
    ]
    look = {
        "Image": {"m_Sprite": ui("Card.asset"), "m_Color": [0.24, 0.27, 0.35, 1]},
        "LayoutElement": {"m_Preferred": [-1, 78]},
    }
    root = button("", place(0, 0, 500, 78), None, *parts, components=look | components)
    del root["name"]
    return fx.save(f"{OUTPUT}/{name}", "", root)


def screen(name, components, *layers):
    backdrop = stretch() | {"Image": {"m_Color": [0.05, 0.06, 0.09, 0.88]}}
    return fx.save(f"{OUTPUT}/{name}", "", fx.effect(*layers, components=backdrop | components, active=False))


def slot(n):
    parts = [
        image(f"inset{n}", stretch(3), "Round.asset", INSET),
        image(f"slotIcon{n}", stretch(3), UIScaleEffect=PULSE),
        label(f"slotEmpty{n}", stretch(5), 20, "MiddleCenter", "empty", MUTED),
    ]
    own = {
        "Image": {"m_Sprite": ui("Round.asset")},
        "Button": FIXED,
        "AbilitySlotControl": {"imageIcon": f"#slotIcon{n}/Image", "textEmpty": f"#slotEmpty{n}/Text"},
    }
    return fx.node(f"slot{n}", place(-110 + 110 * n, 0, 100, 100) | own, *parts)


def skills():
    fields = {
        "button": "#/Button", "buttonUpgrade": "#upgrade/Button", "image": "#/Image", "imageIcon": "#icon/Image", "textName": "#name/Text", "textLevel": "#level/Text",
        "defaultSprite": ui("Card.asset"), "selectedSprite": ui("Button.asset"), "upg_defaultSprite": ui("Card.asset"), "upg_selectedSprite": ui("Button.asset"), "selectedColor": AMBER,
    }  # fmt: skip
    upgrade = button(
        "upgrade",
        place(-45, 0, 76, 76, (1, 0.5)),
        None,
        image("plus", place(0, 0, 30, 30), "Plus.asset", INSET),
        components={"Image": {"m_Color": AMBER}},
    )
    entry = row(
        "SkillRow",
        {"SkillItemControl": fields},
        label("level", place(-110, 0, 44, 50, (1, 0.5)), 30, "MiddleCenter", color=MUTED, bold=True),
        upgrade,
    )

    tab_look = {
        "Button": {"m_Sprites": {"selected": ui("Button.asset"), "disabled": ui("Ring.asset")}},
        "Image": {"m_Color": [0.18, 0.55, 0.55, 1]},
    }
    header = [
        label("levelCaption", place(-485, 312, 110, 44), text="level", color=MUTED),
        label("levelNow", place(-405, 312, 50, 44), 32, "MiddleRight", bold=True),
        widget("progress", "Progress", place(-240, 312, 260, 18)),
        label("levelNext", place(-75, 312, 60, 44), 32, color=MUTED, bold=True),
        label("pointsCaption", place(200, 312, 280, 44), align="MiddleRight", text="points", color=MUTED),
        label("points", place(398, 312, 90, 50), 42, color=AMBER, bold=True),
        button("close", place(502, 310, 76, 76), None, image("cross", place(0, 1.5, 42, 42), "Cross.asset")),
    ]
    side_by_side = {"HorizontalLayoutGroup": {"m_Spacing": 12, "m_ExpandsWidth": True, "m_ControlsHeight": False}}

    def level(name):
        return label(name, place(0, 0, 268, 222), 23, "UpperLeft", smallest=15)

    details = widget(
        "details", "Panel", place(250, 52, 580, 420),
        fx.node("stars", place(-212, 132, 0, 0) | {"GuiParticles": STARS}),
        image("skillIcon", place(-212, 132, 116, 116), UIScaleEffect=PULSE), label("skillName", place(64, 168, 420, 50), 38, bold=True),
        label("description", place(64, 84, 420, 112), 24, "UpperLeft", smallest=18),
        fx.node("levels", place(6, -94, 548, 222) | side_by_side, level("attributes"), level("nextLevel")),
    )  # fmt: skip
    caption = {"RectTransform": {"m_AnchoredPosition": [0, 19], "m_SizeDelta": [-20, -50]}}
    slot_keys = [
        key_cap(f"slot{n}", f"DPad{way}", 10 + 110 * n, -334, devices=["Gamepad"])
        for n, way in enumerate(("Right", "Left", "Down"))
    ]
    footer = [
        label("slotsCaption", place(244, -190, 592, 36), 22, "MiddleLeft", "slots", MUTED),
        fx.node("slots", place(105, -266, 330, 100), *[slot(n) for n in range(3)]),
        *slot_keys,
        button(
            "reset",
            place(420, -266, 240, 92),
            "reset",
            image("costPlate", place(0, -19, 134, 36), "Card.asset", INSET),  # it may be red, which needs a dark ground
            label("cost", place(0, -19, 124, 32), 26, "MiddleCenter", bold=True),
            key_cap("reset", "AltGUI2", 42, -19, (0, 0.5)),
            caption=caption,
        ),
    ]
    view = {
        "buttonClose": "#close/Button", "buttonResetSkills": "#reset/Button", "buttonTabSkills": "#skillsTab/Button", "buttonTabAbilities": "#powersTab/Button",
        "textName": "#skillName/Text", "textDescription": "#description/Text", "textAttributesDescription": "#attributes/Text", "textNextLevel": "#nextLevel/Text", "textSkillPoints": "#points/Text",
        "textLevelCurrent": "#levelNow/Text", "textLevelNext": "#levelNext/Text", "textResetCost": "#cost/Text", "skillImage": "#skillIcon/Image",
        "m_Stars": "#stars/GuiParticles", "m_LearnedSound": "Assets/gui/sounds/learned.ogg", "m_PicturePulse": "#skillIcon/UIScaleEffect",
        "imageProgress": "#progress#fill/Image", "abilitiesContainer": "#slots", "autoScroll": "#list/AutoScrollToSelectedButton",
    }  # fmt: skip
    tabs = [
        button(f"{name}Tab", place(x, 229, 205, 76), name, components=tab_look)
        for name, x in (("powers", -402), ("skills", -190))
    ]
    tabs += [key_cap("previous", "AltGUI_LB", -508, 230), key_cap("next", "AltGUI_RB", -54, 230)]
    upgrade = {"InputActionName": "Yes", "UseCustomLocalizationID": True, "CustomLocalizationID": UPGRADE}
    # The D-pad opens the choices for the three places
    stick = {"InputActionName": "Joystick", "UseCustomLocalizationID": True, "CustomLocalizationID": LIST}
    stick |= {"VisibleWithKeyboard": False}
    view |= {"UseHintBar": True, "HintBarDefinitions": [stick, upgrade, {"InputActionName": "No"}]}
    components = {"SkillsView": view, "SkillsViewController": {"blueprint": entry, "list": "#list#content"}}
    contents = [*header, *tabs, scrolling(place(-302, -66, 476, 500)), details, *footer]
    return screen(
        "Skills", components, fx.node("contents", stretch() | {"AspectRatioScaler": no_wider(1084)}, *contents)
    )


def selection():
    entry = row(
        "AbilityRow",
        {
            "AbilityItemControl": {"imageIcon": "#icon/Image", "button": "#/Button", "textName": "#name/Text"},
            "Image": {"m_Sprite": ui("Card.asset"), "m_Color": [0.1, 0.11, 0.15, 1]},  # some names are pure red
        },
    )
    view = {
        "blueprint": entry,
        "list": "#list#content",
        "textEmptyMessage": "#nothing",
        "buttonClose": "#close/Button",
        "autoScroll": "#list/AutoScrollToSelectedButton",
        "UseHintBar": True,
        "HintBarDefinitions": [{"InputActionName": "Yes"}, {"InputActionName": "No"}],
    }
    panel = widget(
        "panel", "Panel", place(0, 0, 560, 690),
        label("title", place(0, 300, 500, 56), 38, "MiddleCenter", "choose", bold=True), scrolling(place(0, 8, 500, 510)),
        label("nothing", place(0, 20, 460, 120), 26, "MiddleCenter", "nothing", MUTED), button("close", place(0, -294, 240, 76), "close"),
    )  # fmt: skip
    return screen("AbilitySelection", {"AbilitySelectionView": view, "AbilitySelectionViewController": {}}, panel)


if __name__ == "__main__":
    screens = {"skills": {"base": skills()}, "abilitySelection": {"base": selection()}}
    sounds = {
        "slideSound": "Assets/sounds/ui_click.ogg",
        "buySound": "Assets/sounds/coin.ogg",
        "NoMoneySound": "Assets/sounds/powers/denied.ogg",
    }
    fx.write(
        "frame/GameScene.blueprint.json.d/shop_sounds.json",
        "",
        {"children": {"director": {"components": {"ShopSounds": sounds}}}},
    )
    fx.write("frame/GameGUI.blueprint.json.d/skills.json", "", {"changes": {"screens": {"children": screens}}})
