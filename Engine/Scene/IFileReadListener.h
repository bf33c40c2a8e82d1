#pragma once

// A component that checks or completes its authored fields. It is called once the whole scene file or template has been read,
// and before any other callback. A JsonError that it throws fails the load and names the object.
struct IFileReadListener {
    virtual ~IFileReadListener() = default;
    virtual void OnFileRead() = 0;
};
