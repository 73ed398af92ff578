"""The shots of guns and launchers. The weapon that fires one gives it its speed, range and damage."""

import fx

OUTPUT = 'templates/projectiles'

PAIN = {
    sex: fx.clips(*[f"voices/{who}_pain_{n}" for n in (1, 2, 3)])
    for sex, who in (("painMale", "man"), ("painFemale", "woman"))
}

template = fx.template


def model(mesh, **more):
    return fx.model(f"Assets/meshes/shots.glb#{mesh}", **more)


save = fx.saver(OUTPUT)


def shot(name, comment, *layers, kind="MovingProjectile", sound=None, reach=50, **fields):
    """A pooled projectile. It is inactive until it is fired."""
    components = {kind: {"m_ignoreOwner": True, **fields}}
    if kind not in ("RaycastProjectile", "HeavenGunProjectile"):
        components["StepSmoother"] = {}
    if sound:
        components["AudioSource"] = fx.source(sound, reach, loops=sound.endswith("_loop"))
    save(name, comment, *layers, components=components, layer="Bullet", tag="Bullet", active=False)


def slug(color, width, length):
    """A streak of light that trails behind its tip."""
    material = fx.emissive_material(f"{OUTPUT}/{color}", fx.lighter(color, 0.3), 2.5)
    return fx.model("Sphere", material, (width, width, length), at=(0, 0, -length / 2) if length > width else None)


def exhaust(z):
    flames = fx.fire(0.35, rate=90, at=(0, 0, z), Wind=None, Lifetime=[0.06, 0.14], Look=fx.look("puff", brightness=2))
    return [
        flames,
        fx.glow(1.1, "fire", at=(0, 0, z)),
        fx.smoke(0.5, "steam", seconds=0.7, alpha=0.6, per_metre=4, at=(0, 0, z)),
    ]


def explodes(name):
    return {
        "m_ExplosionBlueprintRef": template(f"explosions/{name}"),
        "m_CustomWaterImpactEffect": template("impacts/big_splash"),
    }


def bullets():
    shot("bullet", "A tracer round.", slug("flash", 0.02, 0.6), fx.trail(0.03, "flash", 0.05), m_SphereCastRadius=0.04)
    shot(
        "pellet",
        "One of a shotgun's load.",
        slug("flash", 0.016, 0.3),
        fx.trail(0.022, "flash", 0.04),
        m_SphereCastRadius=0.04,
    )
    shot(
        "heavy_bullet",
        "A large tracer round.",
        slug("ember", 0.03, 0.9),
        fx.trail(0.045, "ember", 0.07),
        m_SphereCastRadius=0.06,
    )
    shot(
        "smart_bullet",
        "A round that finds its target.",
        slug("electric", 0.05, 0.4),
        fx.trail(0.05, "electric", 0.2),
        kind="GuidedProjectile",
        m_TurnSpeed={"Min": 4, "Max": 40},
    )
    ray = dict(kind="RaycastProjectile", m_LineRenderer="#line/Line")
    shot(
        "sniper_ray",
        "A round too fast to be seen flying.",
        fx.line(0.04, fx.rgba("steam", 0.6)),
        m_DespawnDelay=0.1,
        **ray,
    )
    shot(
        "laser_ray",
        "A pulse of light.",
        fx.line(0.1, "laser"),
        m_DespawnDelay=0.08,
        m_CustomImpactEffect=template("impacts/laser"),
        **ray,
    )


def rockets():
    flying = dict(sound="blasts/rocket_loop", reach=120, m_SphereCastRadius=0.12)  # heard before it arrives
    shot("rocket", "Explodes where it hits.", model("Rocket"), exhaust(-0.65), **flying, **explodes("medium"))
    wobble = dict(
        m_ApplyRadialMovement=True,
        m_ObjectToRotate="#body",
        m_Radius=0.2,
        m_AnimationDuration=12,
        m_RandomDirection=True,
        m_ApplyRandomOffset=True,
    )
    shot(
        "missile",
        "Homes in, and explodes.",
        fx.node("body", None, model("Missile"), exhaust(-0.75)),
        kind="GuidedProjectile",
        **flying,
        **wobble,
        **explodes("medium"),
    )
    shot(
        "plasma",
        "A ball of plasma.",
        slug("plasma", 0.35, 0.35),
        fx.glow(1.5, "plasma"),
        fx.trail(0.5, "plasma"),
        fx.motes(0.2, "plasma", per_metre=3, seconds=0.4),
        **explodes("plasma"),
    )
    gas = fx.smoke(0.35, "toxic", seconds=0.7, alpha=0.6, per_metre=4)
    shot(
        "gas_canister",
        "Falls, and leaves a cloud.",
        model("Canister"),
        gas,
        m_ApplyGravity=True,
        m_ApplyGravityAt=0.15,
        **explodes("gas"),
    )


def special_shots():
    def drip(color):
        return [
            slug(color, 0.22, 0.4),
            fx.trail(0.25, color, 0.15),
            fx.spray(color=color, speed=0.6, per_metre=3, seconds=0.4),
        ]

    shot(
        "acid",
        "Dissolves whom it hits.",
        drip("acid"),
        kind="AcidProjectile",
        m_DespawnDelay=0.3,
        m_CustomImpactEffect=template("impacts/acid"),
    )
    fumes = save(
        "toxic_hit",
        "",
        fx.spray(16, 3, "toxic", up=True),
        fx.smoke(1, "toxic", 8, 1.4, 0.6),
        fx.sound("blasts/hiss", 30),
        fx.node("puddle", base="Assets/templates/thrown/toxic_puddle.blueprint.json"),
        components={"PuddleEffect": {"deactivationTime": 2, "m_Puddle": "#puddle/ToxicPuddle"}},
    )
    shot(
        "toxic",
        "Burns like acid.",
        drip("toxic"),
        fx.smoke(0.4, "toxic", seconds=0.5, alpha=0.4, per_metre=2),
        kind="ToxicGunProjectile",
        m_HitEffectRef=fumes,
    )
    shot(
        "arrow",
        "Pins people to walls.",
        model("Arrow"),
        fx.trail(0.04, "steam", 0.12),
        kind="ArrowProjectile",
        m_SphereCastRadius=0.05,
    )
    rings = fx.shock_ring(1.1, "sky", 0.3, Facing="Object", per_metre=0.9)
    shot(
        "sonic",
        "A pressure wave.",
        rings,
        kind="SonicGunProjectile",
        m_SphereCastRadius=0.4,
    )
    snow = fx.motes(0.15, "white", size=0.16, shape="flake", seconds=0.5, per_metre=3)
    overlays = {"m_FrozenEffect": template("status/ice"), "m_OnHitEffect": template("overlays/frost")}
    shot(
        "freezing",
        "A ball of frost.",
        slug("ice", 0.25, 0.25),
        fx.trail(0.3, "ice"),
        snow,
        kind="FreezingProjectile",
        **overlays,
        **explodes("freezing"),
    )

    rays = fx.particles(
        "rays",
        color="holy",
        rate=60,
        up=True,
        Source="Box",
        Box=[1.6, 1.6, 0.2],
        Speed=[5, 9],
        Size=[0.05, 0.12],
        Lifetime=0.5,
        Facing="Along",
        Stretch=0.2,
        ColorOverLife=fx.FADE_IN_OUT,
        Look=fx.look("glow", brightness=2),
    )
    travel = save(
        "heaven_travel",
        "Under whoever rises.",
        fx.node(
            "upright",
            {"ParctileDirectionUp": {}},
            rays,
            fx.glow(1.6, "holy"),
            fx.smoke(0.8, "steam", rate=10, alpha=0.5, at=(0, -0.5, 0)),
            fx.motes(1, rate=25),
        ),
    )
    chorus = {
        "m_EffectShortClips": fx.clips("blasts/chorus_short"),
        "m_EffectLongClips": fx.clips("blasts/chorus_long"),
        "m_TravelParticleBlueprint": travel,
    }
    shot(
        "heaven",
        "Sends up to heaven.",
        fx.line(0.16, "holy"),
        kind="HeavenGunProjectile",
        m_LineRenderer="#line/Line",
        m_DespawnDelay=0.15,
        m_CustomImpactEffect=template("impacts/holy"),
        **chorus,
    )


def balloon():
    pop = save(
        "balloon_pop",
        "",
        fx.motes(0.2, "coral", 12, 0.12, "shard", 0.6, Speed=[2, 5], Gravity=1),
        fx.shock_ring(0.6, "white", 0.15, Facing="Camera"),
        fx.sound("blasts/pop", 40),
    )
    skin = {
        "Body": {"m_IsKinematic": True},
        "SphereCollider": {"m_Radius": 0.13},
        "BalloonFragmentablePart": {"balloonJoint": "#/BalloonJoint"},
        "FragmentableHitZone": {"m_IsStandalone": True},
    }
    locked = {"motion": "Locked"}
    anchor = {
        "BalloonJoint": {"meshTransform": "#mesh", "lineRenderer": "#/Line"},
        "Body": {"m_IsKinematic": True, "m_Mass": 20},
        "ConfigurableJoint": {"m_Along": [locked] * 3},
        "Line": {"m_Width": 0.012, "m_Color": [0.95, 0.95, 0.92], "m_Look": {"shape": "Full", "lit": 1}},
    }
    joint = save(
        "balloon_joint",
        "A balloon on its string.",
        model("Balloon", name="mesh", components=skin, layer="Impact", tag="Breakable"),
        components=anchor,
    )
    shot(
        "balloon",
        "Ties a balloon to what it hits.",
        model("Balloon", size=1.2, rotation=(90, 0, 0)),
        kind="BalloonProjectile",
        destroyParticle=pop,
        balloonJoint=joint,
    )


def frog():
    def look(**more):
        legs = fx.node("hips", None, fx.node("hind", None, model("FrogLegs", name="legs")), at=(0, 0.1, -0.1))
        return fx.node("frog", None, model("FrogBody", name="body"), legs, **more)

    gore = save(
        "frog_burst",
        "",
        fx.blast(1.6, "acid", "moss"),
        fx.spray(30, 5, "leaf", 0.1, up=True, Angle=70),
        fx.sound("blasts/squelch"),
    )
    components = {
        "Frog": {
            "explosionBlueprint": gore,
            "audioFrog": fx.clips("blasts/croak")[0],
            "trailRenderer": "#trail/Trail",
            "multiplier": 4,
        },
        "Body": {"m_Frozen": ["Rotation"], "m_Detection": "Continuous"},
        "BoxCollider": {"m_Center": [0, 0.15, 0], "m_Size": [0.35, 0.3, 0.4], "m_Surface": {"friction": 3}},
        "AudioSource": fx.source(reach=30),
        "Animator": {"m_Controller": "Assets/animators/frog.json"},
    }
    creature = save(
        "frog_creature",
        "Hops at the nearest victim, and bursts.",
        look(),
        fx.trail(0.2, fx.rgba("leaf", 0.5), at=(0, 0.15, 0)),
        components=components,
        layer="Bullet",
    )
    shot(
        "frog",
        "Becomes a frog on the ground.",
        look(at=(0, -0.12, 0)),
        fx.trail(0.2, fx.rgba("leaf", 0.5)),
        kind="FrogProjectile",
        m_FrogBlueprint=creature,
        m_ApplyGravity=True,
        m_ApplyGravityAt=0.05,
        m_SphereCastRadius=0.15,
    )


def novelties():
    balloon()
    frog()
    flying = fx.smoke(0.4, "toxic", seconds=0.6, alpha=0.5, per_metre=3, name="flying")
    flying["children"] = fx.children(model("Pig"))
    gas = {
        "m_ProjectileParticles": "#flying/Particles",
        "m_ExplosionParticles": "#burst/Particles",
        "m_GasParticles": "#gas/Particles",
    }
    burst = fx.spray(
        30,
        5,
        "skin_c",
        0.12,
        name="burst",
        Source="Sphere",
        active=False,
        components={"AudioSource": fx.source("blasts/squelch", plays=True)},
    )
    cloud = fx.smoke(
        2.2, "toxic", seconds=1.6, alpha=0.5, rate=16, Burst=6, Radius=1.8, name="gas", active=False, Wind=[0, 0.2, 0]
    )
    shot(
        "pig_gas",
        "Bursts into a cloud of gas.",
        flying,
        burst,
        cloud,
        kind="PigGunProjectile",
        m_InfectionRadius=4,
        m_StatusEffectRef=template("status/disease"),
        m_SphereCastRadius=0.2,
        **gas,
    )
    bubbles = fx.motes(
        0.25,
        "sky",
        size=0.22,
        shape="bubble",
        seconds=1,
        rate=10,
        per_metre=1.5,
        Duration=0.5,
        OtherColor=fx.rgba("#f7c8f0"),
        SizeOverLife=[[0, 0.3], [0.15, 1], [1, 1.1]],
        Spin=0,
        Rotation=0,
    )
    shot(
        "bubble",
        "A stream of soap bubbles.",
        bubbles,
        kind="BubbleGunProjectile",
        m_SphereCastRadius=0.25,
    )


def unpooled_shots():
    """These come from the smart pooler, with a script that their weapon binds."""
    bullet = dict(layer="Bullet", tag="Bullet")
    save(
        "ray_shot",
        "The round of a mounted gun.",
        fx.line(0.07, "flash"),
        components={"RayShoot": {"Trail": "#line/Line", "LifeTime": 0.06, "Range": 300}},
        **bullet,
    )

    def particle_bullet(name, comment, *layers, **fields):
        trigger = {
            "Trigger": {},
            "SphereCollider": {"m_Radius": 0.2, "m_IsTrigger": True},
            "Body": {"m_IsKinematic": True, "m_IsInterpolated": False},
        }
        save(
            name,
            comment,
            *layers,
            components={"ParticleBullet": fields, **trigger, "AudioSource": fx.source()},
            **bullet,
        )

    pins = dict(canPinToWall=True, pinLayerMask=["Climbable", "NotClimb"], particleExplosion=template("impacts/body"))
    particle_bullet(
        "bolt",
        "Pins people to walls.",
        model("Bolt"),
        fx.trail(0.05, "steam", 0.12),
        Speed=70,
        explosionClip=fx.clips("blasts/flesh_1")[0],
        **pins,
    )
    chokes = dict(choke=True, particleExplosion=template("impacts/acid"), fallDistance=20, fallMultiplier=1.5, **PAIN)
    particle_bullet(
        "choke_ball",
        "Makes people choke.",
        slug("toxic", 0.3, 0.3),
        fx.smoke(0.4, "toxic", seconds=0.5, per_metre=4),
        Speed=22,
        **chokes,
    )

    body = {"Body": {"m_Detection": "Continuous"}, "SphereCollider": {"m_Radius": 0.12}}
    blast = {
        "Explosive": True,
        "ExplosionRadius": 7,
        "ExplosionForce": 30000,
        "tagsForMultiplier": ["Vehicle"],
        "Effect": template("explosions/burst"),
        "TimeActive": 8,
        "CutLimbDamage": True,
        "additiveForceEnemy": 250,
    }
    water = {
        "waterSplashEffect": template("explosions/splash"),
        "impactScheme": "Assets/templates/impacts/Scheme.asset",
    }
    save(
        "shell",
        "Blows up on contact.",
        model("Shell", size=2),
        fx.trail(0.25, "ember"),
        components={"Damage": {**blast, **water}, **body},
        **bullet,
    )

    flight = save("launcher_shell_flight", "", fx.smoke(0.35, "steam", seconds=0.7, alpha=0.6, per_metre=5))
    shell = {"GrenadeProjectile": {"impactParticle": template("explosions/burst"), "projectileParticle": flight}}
    save(
        "launcher_shell",
        "Tells its launcher where it lands.",
        model("Shell", size=1.3),
        components={**shell, **body},
        **bullet,
    )


if __name__ == "__main__":
    bullets()
    rockets()
    special_shots()
    novelties()
    unpooled_shots()
