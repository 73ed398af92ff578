"""Self-contained charges, and a corner of the proving ground that shows the small scene scripts."""

import fx

OUTPUT = 'templates/effects'

save = fx.saver(OUTPUT)


def crater():
    """An explosion that leaves glowing lumps, which cool and sink."""
    hot, cold = fx.emissive_material(f"{OUTPUT}/cinder", "fire"), fx.emissive_material(f"{OUTPUT}/ash", "black", 1)
    cooling = {
        "Jx_Zfx4_ReplaceMaterialByTime": {"OriginalMaterial": hot, "ReplacementMaterial": cold, "TimeDelay": 2},
        "Jx_FX_FadeToGround": {"speed": [0, -0.6, 0]},
        "Jx_Zfx4_OnEnableResetLocalTransform": {},
    }
    lumps = [
        fx.model("Chunk", hot, 0.5, f"lump{n}", cooling, at=(x, 0.05, z))
        for n, (x, z) in enumerate(((1, 0.4), (-0.8, 0.9), (-0.2, -1.1)))
    ]
    life = {"Jx_FX_LifeTime": {"IsCacheMode": True, "LifeTime": 4}, **fx.pooled(5)}
    return save("crater", crater.__doc__, fx.blast(5), fx.sound("blasts/explosion_3", 200), lumps, components=life)


def charges():
    bomb = {
        "Explosive": True,
        "ExplosionRadius": 6,
        "ExplosionForce": 40000,
        "tagsForMultiplier": ["Vehicle"],
        "Damage": 150,
        "RagdollExplosionForce": 30,
        "HitedActive": False,
        "TimeActive": 2,
        "Effect": crater(),
    }
    keg = fx.model("Assets/meshes/thrown.glb#ProximityMine", size=2)
    save(
        "time_bomb",
        "Blows up two seconds after it was put down; it needs no weapon.",
        keg,
        fx.glow(0.8, "laser", at=(0, 0.15, 0)),
        components={"VehicleDamageExplosion": bomb},
    )
    save(
        "air_blast",
        "Pushes loose things away after a second: the gust of a bursting gravity grenade.",
        fx.shock_ring(5, "steam", Delay=1),
        fx.dust_ring(7, Delay=1),
        components={"explosionForce2": {"power": 4, "waitTime": 2}},
    )
    reach = 7  # metres, as the electric grenade
    arc = {
        "m_MaxLength": reach + 1,
        "m_Layers": fx.TARGET_LAYERS,
        "m_Width": 0.14,
        "m_Jitter": 0.3,
        "m_Step": 0.6,
        "m_Rate": 20,
        "m_Color": fx.rgba("electric"),
        "m_Look": fx.look("beam", False, 3),
    }
    bolt = save(
        "chain_bolt",
        "",
        fx.node("arc", {"LightningBeam": arc}),
        components={"Jx_FX_LifeTime": {"LifeTime": 0.6, "FadeTime": 0.1}},
    )
    save(
        "chain_lightning",
        "Sends a bolt at everybody around a discharging electric grenade.",
        fx.flash(2, "electric"),
        components={
            "ChainDamage": {"ChainObject": bolt, "Distance": reach, "Direction": -1},
            "Jx_FX_LifeTime": {"LifeTime": 0.5},
        },
    )


def shrine():
    """A pulsing orb over its shadow, which sparkles while it is seen and sprays while the hero stands by it."""
    gold = fx.emissive_material(f"{OUTPUT}/shrine", "holy", 1.4)
    orb = fx.model(
        "Ball",
        gold,
        name="orb",
        at=(0, 0.8, 0),
        components={
            "BlowScaleEffect": {"startValue": 0.5, "endValue": 0.7},
            "Jx_FX_Rotation": {"RotationTime": 1e6},
            "OnRenderVisibility": {"associatedObject": "#twinkle"},
            "IgnoreMaterialEffects": {},
        },
    )
    shade = fx.glow_material(f"{OUTPUT}/shrine_shadow", "black", 0.4, 0, rim=0, noise=0)
    shadow = fx.node(
        "overGround",
        {
            "FakeShadowController": {
                "shadow": "#shadow",
                "shadowRenderer": "#shadow/MeshRenderer",
                "groundOffset": 0.02,
                "mask": ["Ground"],
            }
        },
        fx.model("Sphere", shade, (0.9, 0.02, 0.9), name="shadow"),
        at=(0, 0.8, 0),
    )
    stream = fx.write(
        f"{OUTPUT}/shrine_stream.material", "", {"shader": "Particle", "values": {"_MainTex": fx.picture("glow")}}
    )
    fountain = fx.motes(
        0.4, rate=40, Wind=[0, 3, 0], PlaysByItself=False, materials=[stream], components={"CircuitTextureScroll": {}}
    )
    near = fx.node(
        "near",
        {"particleTriggerOn": {}, "SphereCollider": {"m_Radius": 3, "m_IsTrigger": True}},
        fountain,
        layer="IgnoreRaycast",
    )
    twinkle = fx.motes(0.7, rate=8, name="twinkle", at=(0, 0.8, 0), components={"Jx_Zfx4_OnEnableResetTransform": {}})
    return save("shrine", shrine.__doc__, orb, shadow, near, twinkle)


if __name__ == "__main__":
    charges()
    exhibits = {
        "shrine": {"base": shrine(), "position": [345, 20, 255]},
        "bomb": {
            "base": "Assets/templates/effects/time_bomb.blueprint.json",
            "position": [222, 20, 228],
            "tag": "Bullet",
            "components": {
                "VehicleDamageExplosion": {"HitedActive": True, "TimeActive": 0},  # goes off when it is run into
                "BoxCollider": {"m_Size": [0.56, 0.5, 0.56], "m_Center": [0, 0.25, 0]},
            },
        },
        "fireworks": {"base": "Assets/templates/effects/fireworks.blueprint.json", "position": [380, 20, 200]},
    }
    fx.write("scenes/ProvingGround.scene.json.d/showpieces.json", "", {"objects": exhibits})
