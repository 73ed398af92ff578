"""Spawners that keep a few vehicles of one kind waiting at some of their points."""
import fx


def spawner(name, kind, map_icon, places, yaw=0, **fields):
    point = {f'{kind}SpawnPoint': {'mapItemSettings': {'m_MapIcon': f'Assets/map/icons/sprites/{map_icon}.asset'}}}
    points = [fx.node(f'{name}{n}', point, at=at, rotation=(0, yaw, 0)) for n, at in enumerate(places)]
    fields |= {'points': [f"#{each['name']}/{kind}SpawnPoint" for each in points]}
    return fx.node(name, {f'{kind}Spawner': fields}, points)
