"""Spawners that keep a few vehicles of one kind waiting at some of their points."""
import fx


def point(kind, map_icon):
    """The map shows it while it is one of the spawner's chosen points."""
    return {
        f'{kind}SpawnPoint': {'mapItemSettings': {'m_MapIcon': f'Assets/map/icons/sprites/{map_icon}.asset'}},
        'MapIcon': {'m_icon': f'Assets/map/icons/{map_icon}.asset'},
    }


def spawner(name, kind, map_icon, places, yaw=0, **fields):
    points = [fx.node(f'{name}{n}', point(kind, map_icon), at=at, rotation=(0, yaw, 0)) for n, at in enumerate(places)]
    fields |= {'points': [f"#{each['name']}/{kind}SpawnPoint" for each in points]}
    return fx.node(name, {f'{kind}Spawner': fields}, points)
