"""JSON as people write it: short values on one line, long ones a member per line."""
import json
from pathlib import Path

WIDTH = 150


def rounded(value):
    """Plain lists and numbers of at most four decimals, from tuples and numpy values too."""
    if isinstance(value, dict):
        return {key: rounded(item) for key, item in value.items()}
    if isinstance(value, (str, bool, int, type(None))):
        return value
    if hasattr(value, '__len__'):
        return [rounded(item) for item in value]
    number = round(float(value), 4) + 0.0
    return int(number) if number.is_integer() else number


def text(value, indent=0):
    flat = json.dumps(value, ensure_ascii=False)
    if not isinstance(value, (dict, list)) or (indent and indent + len(flat) <= WIDTH):
        return flat
    pad = ' ' * (indent + 4)
    if isinstance(value, dict):
        lines, (start, end) = [f'{pad}"{key}": {text(item, indent + 4)}' for key, item in value.items()], '{}'
    else:
        lines, (start, end) = [pad + text(item, indent + 4) for item in value], '[]'
    return start + '\n' + ',\n'.join(lines) + '\n' + ' ' * indent + end


def write_json(path, comment, value):
    Path(path).parent.mkdir(parents=True, exist_ok=True)
    Path(path).write_text(f'// {comment}\n{text(rounded(value))}\n')
