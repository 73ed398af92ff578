"""Templates of the powers that hold, swallow, curse or summon, and of the hook and the portals."""
import math

import fx
from spell_parts import (
    BODIES,
    FOLDER,
    IMPACTS,
    SOLID,
    clip,
    falling,
    figure,
    glow,
    grow,
    hidden,
    noise,
    power,
    rubble,
    save,
    shape,
    sounds,
    spin,
)
from whirls import lifted

OUTPUT = "abilities/spells"

GRAVITY = {"targetMask": BODIES, "sounds": IMPACTS}


def voices(*names):
    return fx.clips(*[f"voices/{name}" for name in names])


def solid_glow(color, brightness=2):
    return fx.emissive_material(f"{FOLDER}/glow_{color}", color, brightness)


def gravity():
    disc = fx.node(
        "accretion",
        None,
        shape("Spiral", solid_glow("amber"), 2.9, components=spin(-200)),
        shape("Spiral", solid_glow("violet"), 3.6, "outerSpiral", components=spin(-130), at=(0, -0.02, 0)),
        rotation=(-24, 0, 14),
    )
    halo = shape(
        "Sphere", glow("event_horizon", "violet", alpha=1, additive=1, brightness=3, rim=1, noise=0.2), 1.14, "halo"
    )
    core = fx.node("core", grow(3), shape("Sphere", solid_glow("black", 0.05)), halo, disc, scale=[4.2] * 3)
    inwards = dict(Source="Sphere", Facing="Along", SizeOverLife=fx.SHRINK, ColorOverLife=fx.FADE_IN_OUT)
    dust = fx.particles(
        "dust",
        color="dust",
        other="white",
        rate=150,
        Radius=15,
        Thickness=0.5,
        Speed=[-22, -15],
        Lifetime=[0.65, 0.75],
        Size=[0.1, 0.24],
        Stretch=0.09,
        Look=fx.look("puff", lit=0.5),
        **inwards,
    )
    glints = fx.particles(
        "glints",
        color="violet",
        other="white",
        rate=60,
        Radius=12,
        Speed=[-20, -14],
        Lifetime=[0.6, 0.7],
        Size=[0.05, 0.1],
        Stretch=0.1,
        Look=fx.look("Disc", brightness=2.2),
        **inwards,
    )
    centre = fx.node(
        "centre",
        None,
        core,
        fx.vortex(9, "violet", 90, 0.4, up=True),
        dust,
        glints,
        fx.light("violet", 4, 18),
        at=(0, 4.5, 0),
    )
    effect = hidden("effect", centre, components={"AudioSource": fx.source(clip("void_loop"), 90, loops=True)})
    fields = {
        "effectBlueprint": "#effect",
        "m_Sphere": "#core",
        "centerBlackHole": "#centre",
        "absorbClips": sounds("absorb"),
        "forceApplicationDuration": 7,
    }
    power("BlackHole", "AbilityBlackHole", "void_open", GRAVITY | fields | lifted("BlackHole"), effect)

    skin = shape(
        "Sphere",
        glow("acid", "acid", alpha=0.8, additive=0.1, brightness=1.2, rim=0.55, noise=0.5, flow=(0, -1, 0)),
        2.4,
        at=(0, 0.4, 0),
    )
    drips = fx.spray(rate=14, speed=0.3, color="acid", size=0.12, seconds=0.9, Source="Sphere", Radius=1)
    bubble = hidden(
        "bubble", skin, drips, fx.motes(1, "acid", shape="bubble", rate=14, size=0.3), noise("acid_loop", loops=True)
    )
    spatter = hidden("spatter", fx.spray(50, 7, "acid", 0.18, 0.9, up=True), fx.decal(5, "splat", fx.rgba("acid", 0.7)))
    fields = {
        "energyModifier": "AcidSphereEnergyCost",
        "acidSphereBlueprint": "#bubble",
        "splashParticles": "#spatter",
        "postContainer": "#release/AbilityAcidSpherePostcontainer",
        "damage": 15,
    }
    power(
        "AcidSphere",
        "AbilityAcidSphere",
        "acid_splash",
        GRAVITY | fields,
        bubble,
        spatter,
        fx.node("release", {"AbilityAcidSpherePostcontainer": {}}),
    )

    pieces = [
        *rubble(7, "sand*0.55"),
        fx.debris(8, 6, "sand*0.7", 1.3, "Assets/meshes/powers.glb#Boulder", 2.6, name="halves", up=True, at=(0, 1, 0)),
        shape("Crater", size=1.5),
    ]
    wake = [
        fx.smoke(2.6, "dust*0.8", per_metre=2, alpha=0.7, Radius=1.2),
        fx.debris(0, 2, "sand*0.6", 0.5, per_metre=2, name="grit", Source="Sphere", Radius=2),
        fx.trail(3.2, fx.rgba("cream", 0.5), 0.5),
    ]
    rock = falling("Boulder", 4.2, (0, 0, 0), (0, 0, -13), pieces, wake, pitch=-45)
    power(
        "FallingRock",
        "AbilitySpawnRock",
        "stones_fall",
        GRAVITY | {"effectBlueprint": "#effect", "heightOnGroudOfEffect": 10},
        hidden("effect", rock),
    )


def axe():
    body = {
        "Body": {"m_Mass": 4, "m_IsKinematic": True, "m_AngularDrag": 3, "m_Drag": 0.05},
        "BoxCollider": {"m_Center": [0, 0.1, 0], "m_Size": [0.35, 0.7, 0.6]},
        "AbilityAxeDetection": {},
    }
    model = save(
        "Axe",
        "",
        shape("Axe", size=1.35, at=(0, -0.15, 0)),
        fx.trail(0.9, "ice", 0.45, at=(0, 0.4, 0)),
        fx.glow(1.6, "ice", at=(0, 0.5, 0)),
        fx.arcs(1.7, "ice", at=(0, 0.4, 0)),
        components=body,
        layer="IgnoreRaycast",
    )
    fields = {
        "axeBlueprint": model, "axePointTransform": "#axePoint", "sounds": IMPACTS, "m_RecallPose": 14, "axeThrowClips": sounds("axe_throw"),
        "axeReturnMaleClips": sounds("axe_return_low"), "axeReturnFemaleClips": sounds("axe_return_high"),
    }  # fmt: skip
    power("ThrowingAxe", "AbilityThrowingAxe", "whoosh", fields, fx.node("axePoint"))


def worm_hole():
    # The hole is scaled to a thousandth in height.
    mouth = {"BoxCollider": {"m_Size": [0.7, 1000, 0.7], "m_IsTrigger": True}, "AbilityWormHoleDetection": {}}
    sparks = fx.node(
        "sparks", None, fx.motes(0.6, "violet", rate=25, size=0.1, Source="Circle", up=True), scale=[1, 1000 / 3, 1]
    )
    hole = hidden(
        "hole",
        shape("WormHole"),
        sparks,
        noise("void_loop", loops=True),
        components=mouth,
        layer="IgnoreRaycast",
        scale=[3, 0.001, 3],
    )
    power(
        "WormHole",
        "AbilityWormHole",
        "portal_close",
        {"hole": "#hole", "holeDetection": "#hole/AbilityWormHoleDetection"},
        hole,
    )


def curses():
    cloud = hidden(
        "cloud",
        fx.smoke(1.9, "toxic", rate=16, alpha=0.5, Source="Circle", Radius=3.2, up=True, at=(0, 0.5, 0)),
        fx.shock_ring(4, "toxic", 0.8),
    )
    puff = hidden(
        "puff",
        fx.smoke(
            0.6,
            "toxic*0.8",
            rate=50,
            seconds=0.9,
            Source="Cone",
            Angle=18,
            Speed=[3, 6],
            Loops=False,
            Duration=0.9,
            rotation=(10, 180, 0),
        ),
    )
    stream = fx.spray(rate=70, speed=2.2, color="toxic", size=0.06, Angle=9, rotation=(25, 0, 0), at=(0, -0.03, 0.12))
    vomit = [
        hidden(f"vomit{n}", stream | {"name": f"stream{n}"}, components={"AbilityToxicFartVomit": {"ability": "#"}})
        for n in range(5)
    ]
    fields = {
        "particleEffectFart": "#puff", "particleEffectGround": "#cloud", "particleEffectVomit": [f"#{each['name']}" for each in vomit],
        "layerMaskAll": BODIES, "radius": 4, "commentMale": voices("man_oh", "man_hey"), "commentFemale": voices("woman_oh", "woman_hey"),
        "painMale": voices("man_pain_1", "man_pain_2"), "painFemale": voices("woman_pain_1", "woman_pain_2"),
    }  # fmt: skip
    power("ToxicFart", "AbilityToxicFart", "fart", fields, cloud, puff, *vomit)

    scream = {"audioSourceScream": "#scream/AudioSource"}
    voice = fx.node("scream", {"AudioSource": {"m_PlaysByItself": False, "m_Volume": 0.6}})
    rings = [
        fx.shock_ring(1.6, "laser", 0.9, Facing="Ground", at=(0, y, 0), SizeOverLife=[[0, 1], [1, 0.15]])
        for y in (-0.4, 0.15, 0.7)
    ]
    crush = save(
        "RemoteHit",
        "An unseen fist closes.",
        *rings,
        fx.flash(4, "laser", 0.4),
        fx.sparks(30, 6, "laser", 0.08, Source="Sphere"),
    )
    aura = fx.vortex(0.7, "laser", 60, 0.1, at=(0.25, 1.45, 0.65))
    power(
        "RemoteAttack",
        "AbilityRemoteAttack",
        "grip",
        scream | {"effectEnemyHitBlueprint": crush, "applyDamageInTimes": [0.9]},
        voice,
        aura,
    )

    pin = fx.particles(
        "pin",
        1,
        Source="Point",
        Speed=0,
        Size=9,
        Lifetime=0.7,
        Shape="Assets/meshes/powers.glb#Pin",
        SizeOverLife=[[0, 0.3], [0.15, 1], [0.8, 1], [1, 0]],
        at=(0, 0.5, 0),
    )
    stab = save(
        "VoodooHit",
        "A giant pin strikes the victim.",
        pin,
        fx.flash(3.5, "plasma", 0.3),
        fx.motes(0.9, "plasma", 24, 0.3),
    )
    prick = save(
        "VoodooPrick", "On the doll.", fx.flash(1.2, "plasma", 0.25), fx.sparks(14, 2, "plasma", 0.03, Source="Sphere")
    )
    doll = hidden("puppet", shape("Puppet", size=1.9, name="doll"), fx.glow(1.2, "plasma"))
    fields = {
        "effectEnemyHitBlueprint": stab,
        "effectPuppetHit": prick,
        "puppet": "#puppet",
        "knife": "#knife",
        "applyDamageInTimes": [0.8, 1.6, 2.4],
        "disableHeroAnimationTime": 2.7,
    }
    power("Voodoo", "AbilityVoodoo", "curse", scream | fields, voice, doll, hidden("knife", shape("Pin", size=1.6)))
    slots = {
        "LeftHand": ("Puppet", (-0.1, -0.04, 0.12), (90, 0, 0)),
        "RightHand": ("Voodoo", (0.08, -0.03, 0), (0, 180, 0)),
    }
    changes = {
        bone: {"children": fx.children(fx.node(name, at=at, rotation=rotation))}
        for bone, (name, at, rotation) in slots.items()
    }
    hero = {
        "components": {
            "AbilityManager": {"builtInAbilities": ["Ability.LightningStorm"]},
            "Transient": {"rigidBody": True},
        },
        "changes": changes,
    }
    fx.write(
        "templates/hero.blueprint.json.d/spells.json",
        "Hand slots of the voodoo doll, portal passage and the fighting storm.",
        hero,
    )

    gaze = [
        fx.shock_ring(10, "concrete", 0.9),
        fx.dust_ring(8, "concrete"),
        fx.motes(6, "concrete", 60, 0.25, "shard", at=(0, 1, 0)),
    ]
    power(
        "TurnToStone",
        "AbilityTurnToStone",
        "petrify",
        {"effectBlueprint": save("StoneWave", "", *gaze, components=fx.gameplay_effect(2))},
    )
    manager = {
        "TurnToStoneManager": {"turnToStoneBluepprintEffect": "Assets/powers/templates/StoneEffect.blueprint.json"}
    }
    fx.write("frame/GameScene.blueprint.json.d/spells.json", "", {"children": {"director": {"components": manager}}})

    scorch = [
        fx.shock_ring(5, "fire"),
        fx.fire(1.2, rate=0, count=50, Source="Circle", Radius=3.5, Thickness=0.2, up=True),
        noise("fire_burst"),
    ]
    ground = save(
        "EscapeGround", "A ring of fire under the tentacles.", *scorch, components={"ImpactEffect": {"m_Lifetime": 1.2}}
    )
    power("TentaclesEscape", "AbilityTentaclesEscape", "servo", {"m_GroundEffectAssetReference": ground})


def bolt(n, length, **placing):
    beam = {
        "m_MaxLength": length,
        "m_Layers": SOLID,
        "m_Width": length / 65,
        "m_Jitter": 0.5,
        "m_Step": length / 13,
        "m_Rate": 14,
        "m_Color": fx.rgba("electric"),
        "m_Look": fx.look("beam", False, 3),
        "m_Impact": f"#strike{n}",
    }
    return fx.node(
        f"bolt{n}",
        {"LightningBeam": beam},
        fx.node(
            f"strike{n}",
            None,
            fx.sparks(color="electric", rate=25, name=f"sparks{n}"),
            fx.glow(1.6, "electric", name=f"glow{n}"),
            fx.arcs(2, rate=8, name=f"crackle{n}"),
        ),
        **placing,
    )


def storms():
    sphere = {"SphereCollider": {"m_IsTrigger": True}, "Body": {"m_IsKinematic": True, "m_IsInterpolated": False}}
    bolts = [
        bolt(n, 10, at=(r * math.sin(n * 2.4), 6, r * math.cos(n * 2.4)), rotation=(78, n * 137, 0))
        for n, r in enumerate((0.5, 2, 3, 3.6, 4.2))
    ]
    cloud = shape("Cloud", size=14, components=grow() | spin(12), at=(0, 6.6, 0))
    rain = fx.spray(
        rate=150, speed=12, size=0.035, seconds=0.45, Angle=2, Radius=5.5, rotation=(90, 0, 0), at=(0, 6, 0)
    )
    effect = save(
        "StormCloud",
        "",
        cloud,
        rain,
        fx.node("bolts", spin(70), *bolts),
        fx.light("electric", 5, 16, at=(0, 4, 0)),
        noise("thunder"),
        noise("electric_loop", loops=True),
    )
    power("Storm", "AbilityStorm", "zap", {"effect": effect}, components=sphere)

    arcs = [bolt(n, 4.5, at=(0, 1.9, 0), rotation=(20, n * 60, 0)) for n in range(6)]
    effect = hidden(
        "effect",
        fx.node("arcs", spin(160), *arcs),
        fx.glow(2.5, "electric", at=(0, 1.7, 0)),
        noise("electric_loop", loops=True),
    )
    reflex = {"effect": "#effect", "m_RequiredSkill": "Skill.Storm"}
    power("LightningStorm", "LightningStormAbility", "thunder", reflex, effect, components=sphere)


def shark():
    clips = "Assets/meshes/summons/shark.glb#"
    attacks = [f"Attack{n}" for n in (1, 2, 3)]
    circle = {
        "name": "Circle",
        "motion": {"clip": clips + "Circle"},
        "transitions": [{"to": name, "when": [f"AttackType == {name[-1]}"], "seconds": 0.15} for name in attacks],
    }
    machine = {
        "initial": "Circle",
        "states": [circle, *[{"name": name, "motion": {"clip": clips + name}} for name in attacks]],
    }
    controller = {
        "type": "AnimatorController",
        "parameters": [{"name": "AttackType", "kind": "Integer"}],
        "layers": [{"name": "Base Layer", "machine": machine}],
    }
    fields = {
        "bloodParticles": save("SharkBlood", "", fx.spray(50, 5, "blood", 0.14, 0.9, Source="Sphere")),
        "waterJetParticles": "#jet/Particles", "waterBackGroundParticles": "#wash/Particles",
        "sharkAttackSound": sounds("shark_roar"), "splashWaterSound": sounds("water_crash"), "chramstSound": sounds("bite"),
    }  # fmt: skip
    components = {
        "ClipPlayer": None,
        "Animator": {"m_Controller": fx.write("animators/shark.json", "", controller), "m_HasRootMotion": False},
        "QvSharkController": fields,
    }
    jets = [
        fx.spray(90, speed, size=0.22, seconds=1.1, name=name, up=True, Angle=angle, Radius=1.2, PlaysByItself=False)
        for name, speed, angle in (("jet", 9, 20), ("wash", 6, 55))
    ]
    pool = shape("Disc", f"Assets/{FOLDER}/water.material", 7, at=(0, 0.06, 0))
    ripples = fx.shock_ring(3.4, "white", 1.2, rate=1.5)
    model = save("SharkModel", "", pool, ripples, *jets, components=components, base="Assets/meshes/summons/shark.glb")
    fish = save("SharkBait", "", shape("Fish", size=1.5), fx.trail(0.3, "water"))
    power("Shark", "AbilityShark", "throw", {"sharkBlueprint": model, "fishShotBlueprint": fish})


def hook():
    rope = {"m_Width": 0.16, "m_Color": fx.rgba("amber"), "m_Points": [[0, 0, 0]] * 40, "m_IsEnabled": False}
    wave = ["Loop", [0, 0], [0.25, 1], [0.5, 0], [0.75, -1], [1, 0], "Loop"]
    arch = [[0, 0], [0.5, 1], [1, 0]]
    effect = {
        "lineRenderer": "#rope/Line", "m_BlowScaleEffect": "#marker", "maxStrength": 1.5, "curve": wave, "magnitudeOverTime": [[0, 0.7], [1.5, 0.22]],
        "magnitudeOverDistance": arch, "gravityOverDistance": arch, "gravityOverTime": [[0, 1], [1, -0.3]],
    }  # fmt: skip
    controller = {
        "pathLineRenderer": "#flight/Line", "hitSound": sounds("hook_hit"), "bodyWallCrashSound": sounds("body_impact_1", "body_impact_2"),
        "smallCrashSound": sounds("vehicle_impact_1"), "mediumCrashSound": sounds("vehicle_impact_2"),
    }  # fmt: skip
    marker = hidden(
        "marker",
        shape("HookHead", size=2.2, components=spin(200, (0, 0, 1)), rotation=(90, 0, 0), at=(0, 0.5, 0)),
        fx.shock_ring(1.3, "amber", 0.6, rate=2.5, Facing="Camera", IsLocal=True),
        fx.glow(1, "amber"),
    )
    power(
        "Hook",
        "AbilityHook",
        "whoosh",
        {},
        fx.node("rope", {"Line": rope}),
        fx.line(0.12, "amber", name="flight"),
        marker,
        components={"HookController": controller, "HookEffect": effect},
    )


PORTAL_SIZE = 4.2  # metres across
PORTAL_LIFT = 0.55  # of the ring over the portal's origin, which stands 1.2 m above the hero's feet
PORTAL_LAYER = 14  # "Ray": the view cameras leave it out, so no portal is drawn into its own texture


def portal_half(n, color):
    """Portal 1 looks out of its surface and portal 2 into it, so the same pose in both frames is front and back."""
    other, inwards = 3 - n, 180 if n == 1 else 0
    surface = fx.write(f"{FOLDER}/portal_{n}.material", "", {"shader": "Portal", "values": {"_Color": fx.rgba(color)}})
    size = (PORTAL_SIZE, PORTAL_SIZE, 1)
    look = fx.node(
        f"look{n}", None,
        shape("PortalRing", solid_glow(color), PORTAL_SIZE, f"ring{n}", layer="Ray"),
        shape("PortalDisc", surface, size, f"surface{n}", components={"PortalMesh": {"view": f"#portal{n}/PortalView"}}, layer="Ray"),
        fx.motes(PORTAL_SIZE / 2, color, rate=50, size=0.3, name=f"rim{n}", Source="Circle", Thickness=0, Orbit=120, IsLocal=True, Wind=[0, 0, 0], Speed=0, layer="Ray"),
        at=(0, PORTAL_LIFT, 0), active=False,
    )  # fmt: skip
    transition = {
        "portalController": "#pair/PortalController", "entryPlane": f"#plane{n}", "planeSize": [PORTAL_SIZE * 0.85, PORTAL_SIZE], "exit": f"#transit{other}/PortalTransition",
        "audioSource": f"#transit{n}/AudioSource", "clipOpen": clip("portal_open"), "clipClose": clip("portal_close"), "clipTransition": clip("portal_pass"),
        "on": {"OnPortalOpen": [{"call": f"#look{n}.SetActive", "argument": True}], "OnPortalClose": [{"call": f"#look{n}.SetActive", "argument": False}]},
    }  # fmt: skip
    volume = {"m_IsTrigger": True, "m_Size": [PORTAL_SIZE, PORTAL_SIZE, 1.8], "m_Center": [0, 0, 0.7]}
    transit = fx.node(
        f"transit{n}",
        {"PortalTransition": transition, "BoxCollider": volume, "AudioSource": fx.source(reach=60)},
        at=(0, 0.35, -0.6),
        layer="IgnoreRaycast",
    )
    camera = {"m_IsEnabled": False, "m_Order": -10, "m_Far": 300, "m_CullingMask": 0x7FFFFFFF & ~(1 << PORTAL_LAYER)}
    components = {
        "PortalView": {
            "portalViewCamera": f"#camera{n}/Camera",
            "portalViewResolution": "High",
            "portalRoot1": f"#portal{n}",
            "portalRoot2": f"#portal{other}",
        },
        "PortalMirror": {
            "outTransform": f"#transit{n}",
            "portalIndex": n,
            "portalController": "#pair/PortalController",
        },
    }
    gateway = hidden(
        "gateway",
        shape("PortalDisc", surface, size, "veil"),
        shape(
            "Spiral", solid_glow(color), PORTAL_SIZE * 0.95, components=spin(150), rotation=(90, 0, 0), at=(0, 0, 0.02)
        ),
        at=(0, PORTAL_LIFT, 0),
    )
    return fx.node(
        f"portal{n}",
        components,
        look,
        fx.node(f"plane{n}", None, transit, rotation=(0, inwards, 0)),
        hidden(f"camera{other}", components={"Camera": camera}),
        gateway if n == 1 else None,
    )


def portals():
    controller = {
        "layerMask": ["Default", "Climbable", "Ground", "NotClimb"], "portal1": "#portal1", "portal2": "#portal2", "gatewayEffect": "#gateway",
        "meshes": ["#surface1/MeshRenderer", "#surface2/MeshRenderer"], "portalRenderer1": "#surface1/MeshRenderer", "portalRenderer2": "#surface2/MeshRenderer",
        "portalTransitTransform1": "#transit1", "portalTransitTransform2": "#transit2",
    }  # fmt: skip
    pair = fx.node("pair", {"PortalController": controller}, portal_half(1, "acid"), portal_half(2, "violet"))
    power("Portal", "AbilityPortal", "cast", {"portalController": "#pair/PortalController"}, pair)


if __name__ == "__main__":
    for family in (gravity, axe, worm_hole, curses, storms, shark, hook, portals):
        family()
