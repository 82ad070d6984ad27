// The insides of a body that has grown a little: what shows of them is a line around it.
#define HULL
#include "surface.vert"
