"""What stands for whoever sits at the controls: flames reach him there, and fists where nobody can pull him out."""
import fx

DRIVER_COLLIDER = {'driverCollider': '#driver/CapsuleCollider'}


def driver(low=-0.1, radius=0.3, high=0.9):
    """Of his seat; heights from there."""
    shape = {'m_Center': [0, (low + high) / 2, 0], 'm_Radius': radius, 'm_Height': high - low, 'm_IsTrigger': True}
    return fx.node('driver', {'CapsuleCollider': shape}, layer='Impact')
