/*
 * Defines the request that carries a board's key, and the queue types for it.
 */
#pragma once
#include "Foundation/RequestQueue.h"

#include <string>

struct BulletinScreenRequest {
    std::string BulletinKey;
};

using IBulletinScreenRequestQueue = IRequestQueue<BulletinScreenRequest>;
using BulletinScreenRequestQueue = RequestQueue<BulletinScreenRequest>;
