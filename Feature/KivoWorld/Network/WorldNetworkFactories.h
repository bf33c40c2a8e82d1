// How the world's scope makes its way to the backend.
#pragma once

class KivoWorldNetwork;
class KorvalinServiceClient;
class Scope;

// The application's identity service hears when a request of this client finds the learner logged out.
KorvalinServiceClient& CreateWorldClient(Scope& world);

// The gate of this launch. It follows what the host says of the network, and reports aborts to it.
KivoWorldNetwork& CreateNetwork(Scope& world);
