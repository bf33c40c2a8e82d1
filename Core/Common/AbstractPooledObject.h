#pragma once
#include "Scene/Component.h"

// The base of a component T that is made to be kept in an AbstractPool<T>.
template <class T>
class AbstractPooledObject : public Component {};
