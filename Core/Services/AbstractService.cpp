#include "Services/AbstractService.h"

#include "Records/TypeName.h"

std::string AbstractService::Name() const { return ShortTypeName(typeid(*this)); }
