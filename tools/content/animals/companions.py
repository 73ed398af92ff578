"""The hero's companions: their templates, their catalogue, their places beside him and their shop."""
import fx
from animals.breeds import BITE_EFFECT, mesh, shared_components, stats, voice
from animals.species import SPECIES
from world import sites

OUTPUT = 'animals/companions'

FIRST_NAME, PET_SHOP = 73010, 73030
UI_LAYER = 5
# id: mesh, voice, price, health and bite at level 1, is a dog
COMPANIONS = {
    'Retriever': ('retriever', 'dog', 2000, 150, 25, True),
    'Bulldog': ('bulldog', 'dog', 5000, 260, 30, True),
    'Shepherd': ('shepherd', 'dog', 9000, 220, 40, True),
    'Doberman': ('doberman', 'dog', 15000, 200, 55, True),
    'Wolf': ('tame_wolf', 'wolf', 30000, 320, 65, False),
}
SPOTS = {'Primary': (1.8, 0, -0.6), 'Secondary': (-1.8, 0, -0.6), 'Tertiary': (0.8, 0, -2.5)}

AREA_COSTS = [-1, 4] + [-1] * 14  # of roads: it crosses where he does, and walks on the pavement


def template(name, call):
    body = shared_components(name, True)
    body['NavAgent']['m_AreaCosts'] = AREA_COSTS
    components = {
        'Dog': {
            'sounds': voice(call),
            'targetPosition': '#Chest',
            'hudRadarBlueprint': 'Assets/gui/dogs/DogMarker.blueprint.json',
        },
        **body,
        'DogAIController': {'impactEffectRef': BITE_EFFECT},
        'DogHitZoneManager': {},
    }
    root = fx.effect(components=components, base=mesh(name), tag='Dog', layer='Enemy')
    return fx.save(f'animals/companions/{name}', '', root)


def records():
    for number, (breed, (name, call, price, health, bite, is_dog)) in enumerate(COMPANIONS.items()):
        yield {
            'id': f'Dog.{breed}',
            'breedID': FIRST_NAME + number,
            'blueprintRef': template(name, call),
            'price': price,
            'isDog': is_dog,
            **stats(SPECIES[name], health, bite, (0.9, 1.25)),
            'shopScale': [330] * 3,
        }


def shop_door(position, yaw):
    zone = {
        'titleID': PET_SHOP,
        'icon': 'Assets/map/icons/sprites/DogShop.asset',
        'interactionDistance': 3,
    }
    components = {'DogInteractiveShoppingZone': zone, 'MapIcon': {'m_icon': 'Assets/map/icons/DogShop.asset'}}
    door = fx.node('dogShop', components, at=position, rotation=(0, yaw, 0))
    return {'objects': {'scene': {'changes': {'director': {'children': fx.children(door)}}}}}


def canvas_camera():
    lens = {'m_FieldOfView': 30, 'm_CullingMask': 1 << UI_LAYER, 'm_Order': 1, 'm_HasShadows': False}
    lens |= {'m_Background': 'Color', 'm_BackgroundColor': [0.2, 0.29, 0.33, 1]}
    camera = fx.node('canvasCamera', {'Camera': lens, 'CanvasCamera': {}}, at=(0, 400, 0))
    return {'children': {'director': {'children': fx.children(camera)}}}


def menu_places():
    places = fx.children(
        fx.node('petPreview', at=(286.1, 30.8, 251.2), rotation=(0, 165, 0)),
        fx.node('petShop', at=(286.1, 30.8, 251.2), rotation=(0, 235, 0)),
        fx.node('petShopView', at=(285.15, 31.7, 248.2), rotation=(8, 0, 0)),
    )
    places['camera'] = {'changes': {'camera': {'components': {'DogShopCamera': {'initPosition': '#petShopView'}}}}}
    director = {'MenuGameplayDirector': {'m_PetPreviewPosition': '#petPreview', 'm_PetShopPosition': '#petShop'}}
    return {'objects': {'scene': {'children': {'director': {'components': director, 'children': places}}}}}


if __name__ == '__main__':
    site = sites.SITES['dog_shop']
    spots = [fx.node(f'dogSpot{slot}', {'DogSpot': {'slot': slot}}, at=at) for slot, at in SPOTS.items()]
    for path, value in {
        'Settings/DogSettings.asset': {'reviveFee': 300, 'items': list(records())},
        'Settings/HeroSettings.asset': {
            'items': [{'id': f'Hero.{hero}', 'm_HasDog': True} for hero in ('Vandrel', 'Winged')]
        },
        'templates/hero.blueprint.json': {'components': {'DogManager': {}}, 'children': fx.children(spots)},
        'frame/GameScene.blueprint.json': canvas_camera(),
        'scenes/SmallCity (Simple).scene.json': shop_door(site.door, site.yaw),
        'scenes/Menu_Universal.scene.json': menu_places(),
    }.items():
        fx.write(f'{path}.d/dogs.json', '', value)
