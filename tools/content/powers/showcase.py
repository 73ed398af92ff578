"""Exhibits of the proving ground for the developers' small scripts. F7 shows and hides the water showcase."""
import fx

OUTPUT = 'abilities/showcase'

WATER = "Assets/abilities/spells/water.material"
CLIPS = "Assets/clips/showcase.glb"
TRIGGERS = {
    "CreateWaterBall": "CreateWaterBall",
    "ThrowWaterBall": "ThrowBall",
    "WaterBend": "WaterBend",
    "WaterTube": "WaterTube",
}


def animator():
    back = [{"to": "Idle", "exitTime": 1, "seconds": 0.2}]
    casts = [
        {"name": name, "motion": {"clip": f"{CLIPS}#{clip}"}, "transitions": back} for name, clip in TRIGGERS.items()
    ]
    idle = {
        "name": "Idle",
        "motion": {"clip": "Assets/Meshes/hero.glb#idle"},
        "transitions": [{"to": name, "when": [name], "seconds": 0.1} for name in TRIGGERS],
    }
    parameters = [{"name": "Turn"}, *({"name": name, "kind": "Trigger"} for name in TRIGGERS)]
    layers = [{"name": "Base Layer", "machine": {"states": [idle, *casts]}}]
    return fx.write(
        "animators/water_bender.json", "", {"type": "AnimatorController", "parameters": parameters, "layers": layers}
    )


def water(name, size, at):
    """A body of water that its clip destroys after two seconds."""
    lifetime = {"ClipPlayer": {"m_Clips": [f"{CLIPS}#linger"]}, "DestroyAnimCallback": {}}
    layers = fx.model("Sphere", WATER, size, at=at), fx.motes(0.8, rate=30, color="water")
    return fx.save(f"{OUTPUT}/{name}", "", fx.effect(*layers, components=lifetime))


def bender():
    """W, E and R choose ball, bend or tube; a click casts."""
    components = {
        "Animator": {"m_Controller": animator()},
        "CharacterController2": {
            "_Anim": "#/Animator",
            "waterBallController": "#/WaterBallControll",
            "waterBenderController": "#/WaterBender",
            "waterTubeController": "#/WaterTubeController",
        },
        "WaterBender": {},
        "WaterBallControll": {"_CreationPoint": "#source", "WaterBallBlueprint": water("ball", 1, (0, 1.2, 0))},
        "WaterTubeController": {
            "_CreationPoint": "#source",
            "_WaterTubeBlueprint": water("tube", (0.6, 0.6, 6), (0, 0, 3)),
        },
    }
    root = fx.effect(fx.node("source", at=(0, 1.2, 0.8)), components=components, base="Assets/meshes/hero.glb")
    return fx.save(f"{OUTPUT}/bender", bender.__doc__, root)


def showcase():
    """A click on somebody also summons a shark."""
    toss = {
        "Body": {"m_Mass": 1},
        "SphereCollider": {},
        "ForceOnStart": {"force": [0, 300, 0], "relativeForce": [0, 0, 60]},
    }
    stage = fx.node(
        "stage",
        {"SharkTestScript": {"sharkBlueprint": "Assets/abilities/spells/SharkModel.blueprint.json"}, "EnableDepth": {}},
        fx.node("Bender", base=bender(), at=(-3, 0, 6)),
        fx.model("Sphere", WATER, 0.5, "TossedBall", toss, at=(3, 0.25, 6)),
        active=False,
    )
    switch = {"ScenelingByButton": {"key": "F7", "target": "#stage"}}
    return fx.save(f"{OUTPUT}/showcase", showcase.__doc__, fx.effect(stage, components=switch))


def fuel_drum():
    """Beams burn it through the collider of its body, until it bursts."""
    body = fx.node(
        "drum", {"ApplyDamageRedirect": {"targetGO": "#"}}, base="Assets/meshes/props.glb#Barrel", layer="Impact"
    )
    blast = fx.node("blast", None, fx.blast(4), fx.sound("blasts/explosion_2", 200), active=False)
    blast["components"] = {"Jx_FX_LifeTime": {"LifeTime": 5}}
    components = {"Health": {"maxHealth": 40}, "Destroyer": {}, "EnemyExplosion": {"burnedObject": "#blast"}}
    return fx.save(f"{OUTPUT}/fuel_drum", fuel_drum.__doc__, fx.effect(body, blast, components=components))


if __name__ == "__main__":
    exhibits = {
        "showcase": {"base": showcase(), "position": [300, 20, 300]},
        "fuelDrum": {"base": fuel_drum(), "position": [250, 20, 250]},
    }
    fx.write("scenes/ProvingGround.scene.json.d/showcase.json", "", {"objects": exhibits})
