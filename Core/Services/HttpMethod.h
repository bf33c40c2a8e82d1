#pragma once

// The names are the verbs on the wire.
enum class HttpMethod { GET, POST, PUT, DELETE, PATCH };
