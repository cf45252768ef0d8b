#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/development/PropertyList.h"

// Adds what its objects have beside their variables when the property list shows them. From then on it is
// told what the developer does there.
class PropertySinkBase
    : public PropertySink
    , public std::enable_shared_from_this<PropertySinkBase>
    , protected NotificationReceiver {
public:
    explicit PropertySinkBase(NotificationHub&);
    PropertySinkBase(PropertySinkBase const&) = delete;
    PropertySinkBase& operator=(PropertySinkBase const&) = delete;
    ~PropertySinkBase() override;

protected:
    Answer OnNotify(NotifyCode, Notice) override;

    // False: the list shows somebody else's object.
    virtual bool GetProperties(PropertiesRequest&) = 0;

    NotificationHub& hub;
};
