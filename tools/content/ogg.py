"""Sound files."""

import subprocess
import tempfile
import wave

import numpy as np

RATE = 44100


def write(path, samples, quality=5, rate=RATE):
    """Ogg Vorbis, the same bytes for the same samples."""
    samples = samples if samples.ndim == 2 else samples[:, None]
    with tempfile.NamedTemporaryFile(suffix='.wav') as f:
        with wave.open(f.name, 'wb') as w:
            w.setparams((samples.shape[1], 2, rate, 0, 'NONE', ''))
            w.writeframes(np.round(samples * 32767).astype('<i2').tobytes())
        subprocess.run(['oggenc', '-Q', '-q', str(quality), '-s', '1', '-o', path, f.name], check=True)


def read(path):
    """A row for each moment, a column for each channel; -1 to 1."""
    with tempfile.NamedTemporaryFile(suffix='.wav') as f:
        subprocess.run(['oggdec', '-Q', '-o', f.name, path], check=True)
        with wave.open(f.name) as w:
            return np.frombuffer(w.readframes(w.getnframes()), '<i2').reshape(-1, w.getnchannels()) / 32768
