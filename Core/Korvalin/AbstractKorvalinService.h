#pragma once
#include "Korvalin/KorvalinServiceClient.h"
#include "Services/AbstractService.h"

// A service that calls the app's backend.
class AbstractKorvalinService : public AbstractService {
protected:
    explicit AbstractKorvalinService(KorvalinServiceClient& client) : _client(client) {}

    KorvalinServiceClient& _client;
};
