// A surface that burns away.
#define DISSOLVE
#include "surface.frag"
