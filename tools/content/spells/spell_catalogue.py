"""The settings records and skills of the area and summoning powers. """
import fx
import json_text
from spell_parts import FOLDER

OUTPUT = "Settings"

VEHICLES = "Car Bike Bicycle Gyroboard Skateboard Unicycle Helicopter Tank Mech Airplane Glider Mount Transformer Animal Drone Ship".split()
HANDS_BUSY = VEHICLES + ["Climb", "Rope", "Swim"]
ON_FOOT = {"restrictedRunningModes": HANDS_BUSY + ["Fly", "Glide"]}
CARRIED = {"useParent": True}

# What levels 1 to 3 give, in per cent
STRONGER, WIDER, CHEAPER = (0, 25, 60), (0, 15, 35), (0, 15, 35)


def aimed(reach):
    return {"useTargetPosition": True, "maxRange": reach}


# name: (text id of its skill, whose description has the next one, or None for no skill; pose, energy, duration, cooldown,
# more of the record, attributes of the skill)
POWERS = {
    "GroundHit": (64000, 2, 30, 2.5, 5, {"baseDamage": 60, "radius": 8, "isMovementBlocked": True} | aimed(10) | CARRIED | ON_FOOT, {"GroundHitDamagePower": STRONGER, "GroundHitRadius": WIDER}),
    "Earthquake": (64002, 10, 35, 4.5, 6, {"baseDamage": 70, "radius": 9} | aimed(45) | ON_FOOT, {"EarthquakeDamagePower": STRONGER, "EarthquakeRadius": WIDER}),
    "GroundBurst": (64004, 9, 35, 4.2, 6, {"baseDamage": 40} | aimed(8.5) | ON_FOOT, {"GroundBurstRadius": WIDER}),
    "GreatLeap": (64006, 0, 30, 1.6, 6, {"baseDamage": 80, "radius": 9} | CARRIED | ON_FOOT, {"GreatLeapDamagePower": STRONGER, "GreatLeapRadius": WIDER}),
    "Dragon": (64008, 6, 55, 7.2, 12, {"baseDamage": 100} | aimed(50), {"DragonDamage": STRONGER}),
    "Golem": (64010, 9, 40, 5.2, 8, aimed(45), {"GolemRange": WIDER}),
    "Meteor": (64012, 11, 50, 5.5, 10, {"baseDamage": 60} | aimed(70), {"GolemRange": WIDER}),
    "StoneFall": (64014, 11, 40, 4.5, 7, {"baseDamage": 40} | aimed(45), {"StoneFallEnergyCost": CHEAPER}),
    "SkullDash": (64016, 8, 20, 2, 1.5, {"baseDamage": 70} | aimed(60), {"SkullDashDamagePower": STRONGER, "SkullDashEnergyCost": CHEAPER}),
    "WaterBending": (64018, 5, 25, 3.5, 3, {"baseDamage": 50}, {"WaterBendingDamagePower": STRONGER, "WaterBendingEnergyCost": CHEAPER}),
    "WaterSnake": (64020, 18, 25, 3.2, 3, {"baseDamage": 35} | aimed(40), {"WaterSnakeDamagePower": STRONGER, "WaterSnakeEnergyCost": CHEAPER}),
    "BlackHole": (64022, 12, 60, 7.5, 14, aimed(40), {"BlackHoleEnergyCost": CHEAPER, "AbilityRadiusModifier": WIDER}),
    "AcidSphere": (64024, 3, 35, 7, 5, aimed(0), {"AcidSphereEnergyCost": CHEAPER}),
    "FallingRock": (64026, 11, 35, 4.5, 6, aimed(45), {"BlackHoleProjectileEnergyCost": CHEAPER}),
    "ThrowingAxe": (64028, 23, 8, 0, 0.2, CARRIED | ON_FOOT, {"ThrowingAxeDamage": (50, 70, 100)}),
    "WormHole": (64030, 7, 50, 0, 10, aimed(50) | ON_FOOT, {"WormHoleTimeAction": (10, 15, 22)}),
    "ToxicFart": (64032, 16, 15, 5, 3, ON_FOOT, {"ToxicFartPower": STRONGER, "ToxicFartDistance": WIDER}),
    "RemoteAttack": (64034, 14, 20, 1.8, 0, {"baseDamage": 60, "radius": 20} | CARRIED, {"VoodooHitDamagePower": STRONGER}),
    "Voodoo": (64036, 13, 30, 2.9, 0, {"baseDamage": 30, "radius": 22, "castTime": 2.7} | CARRIED, {"VoodooHitDamagePower": STRONGER, "VoodooHitDamageDistance": WIDER}),
    "Storm": (64038, 15, 40, 7, 0, {"baseDamage": 1500, "radius": 6, "castTime": 0.8} | aimed(40), {"StormDamage": STRONGER, "StormEnergyCost": CHEAPER}),
    "Shark": (64040, 19, 25, 4.4, 2, {}, {"SharkEnergyCost": CHEAPER}),
    "Hook": (64042, 7, 8, 0.4, 0.1, {}, {"HookEnergyCost": CHEAPER}),
    "Portal": (64044, 7, 10, 0.4, 0.1, {}, {"PortalEnergyCost": CHEAPER}),
    "TentaclesEscape": (64046, 0, 0, 10, 0, {"id": "Ability.Tentacles.Escape", "disableWeaponWhileUsing": False, "restrictedRunningModes": []} | CARRIED, {"TentaclesEscapeRadius": (4, 5.5, 7)}),
    "LightningStorm": (None, 15, 0, 2, 25, {"isPassive": True, "radius": 4, "castTime": 2, "isMovementBlocked": True} | CARRIED | ON_FOOT, None),
    "MeteorAI": (None, 0, 0, 5.5, 4, {"baseDamage": 60, "icon": "Assets/abilities/icons/Meteor.asset"}, None),
    "TurnToStone": (None, 0, 0, 1, 8, {"baseDamage": 100, "radius": 10}, None),
}  # fmt: skip
ABSOLUTE = {"WormHoleTimeAction", "TentaclesEscapeRadius"}  # seconds and metres


def record(name, pose, energy, duration, cooldown, more):
    return {
        "id": f"Ability.{name}",
        "icon": f"Assets/abilities/icons/{name}.asset",
        "blueprintRef": f"Assets/{FOLDER}/{name}.blueprint.json",
        "animationParameter": pose,
        "energyCost": energy,
        "duration": duration,
        "reuseTime": cooldown,
        "disableWeaponWhileUsing": True,
        "restrictedRunningModes": HANDS_BUSY,
    } | more


def skill(name, ability, text, attributes):
    levels = [
        {
            "Data": [
                {"Attribute": key, "Value": values[n], "IsPercentual": key not in ABSOLUTE}
                for key, values in attributes.items()
            ]
        }
        for n in range(3)
    ]
    return {
        "id": f"Skill.{name}",
        "icon": ability["icon"],
        "nameID": text,
        "descriptionID": text + 1,
        "isAbility": True,
        "abilityID": ability["id"],
        "levels": levels,
    }


if __name__ == "__main__":
    abilities, skills = [], []
    for name, (text, *numbers, attributes) in POWERS.items():
        abilities.append(record(name, *numbers))
        if text:
            skills.append(skill(name, abilities[-1], text, attributes))
    known = {"Skill.TentaclesEscape": {"level": 1}}  # comes with the exoskeleton
    learnable = [{"skillID": each["id"]} | known.get(each["id"], {}) for each in skills]
    for file, value in (
        ("AbilitySettings", {"items": abilities}),
        ("SkillSettings", {"items": skills}),
        ("Vandrel", {"skills": {"skills": learnable}}),
    ):
        path = f"{fx.CONTENT}/Settings/{file}.asset.d/spells.json"
        json_text.write_json(path, "Generated by tools/content/spells/spell_catalogue.py.", value)
