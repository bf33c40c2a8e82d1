#include "Tasks/Task.h"
