"""Reads the game's catalogues with their fragments, so that shops can list what they hold."""
import json
import re
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[3] / 'content'
COMMENT_OR_STRING = re.compile(r'("(?:\\.|[^"\\])*")|//[^\n]*|/\*.*?\*/', re.S)
# The classes of weapons: the names of their tabs, their crosshairs and pictures. The cheapest weapon is often an odd one.
WEAPON_CLASSES = {
    'Melee': (76006, 'Dot', 'weapons/melee/Knife'),
    'Pistols': (76000, 'Cross', 'weapons/icons/Pistol'),
    'SMGs': (76001, 'Cross', 'weapons/icons/Uzi'),
    'Rifles': (76003, 'Cross', 'weapons/icons/AUG'),
    'Shotguns': (76002, 'Arcs', 'weapons/icons/Shotgun'),
    'Heavy': (76004, 'Arcs', 'weapons/icons/Rpg'),
    'Grenades': (76007, None, 'goods/Grenade'),
}


def parse(path):
    text = COMMENT_OR_STRING.sub(lambda match: match[1] or '', path.read_text())
    return json.loads(re.sub(r',(\s*[}\]])', r'\1', text))


def merge(into, more):
    """As the engine merges fragments."""
    if isinstance(into, dict) and isinstance(more, dict):
        return {**into, **{key: merge(into.get(key), value) for key, value in more.items()}}
    if isinstance(into, list) and isinstance(more, list) and all(isinstance(item, dict) for item in more):
        merged = list(into)
        for item in more:
            same = [i for i, known in enumerate(merged) if 'id' in item and known.get('id') == item['id']]
            if same:
                merged[same[0]] = merge(merged[same[0]], item)
            else:
                merged.append(item)
        return merged
    return more


def load(name):
    path = CONTENT / f'Settings/{name}.asset'
    value = parse(path)
    for fragment in sorted(Path(f'{path}.d').glob('*.json')):
        value = merge(value, parse(fragment))
    return value


def price(prices, shop='Default'):
    """The amount in that kind of shop; None where it is not sold."""
    entries = (prices or {}).get('m_Prices', [])
    return next((entry.get('quantity', 0) for entry in entries if entry.get('m_ShopType', 'Default') == shop), None)


def items(name):
    return [item for item in load(name)['items'] if not item.get('isDisabled')]


def weapons():
    """Those that are sold, by category and cheapest first."""
    sold = [item for item in items('WeaponSettings') if price(item.get('m_Prices')) and not item.get('m_IsEventItem')]
    order = list(dict.fromkeys([*WEAPON_CLASSES, *(item['m_WeaponCategory'] for item in sold)]))
    return sorted(sold, key=lambda item: (order.index(item['m_WeaponCategory']), price(item['m_Prices'])))


def vehicles(*lists):
    catalogue = load('VehicleSettings')
    return [item for name in lists for item in catalogue.get(name, []) if price(item.get('prices'))]
