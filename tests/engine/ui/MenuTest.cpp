#include "engine/test/TestApp.h"
