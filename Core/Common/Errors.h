#pragma once
#include "Logging/Errors.h"
