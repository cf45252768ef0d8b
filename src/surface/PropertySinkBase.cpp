/*
 * Keeps a property sink registered with the notification hub for as long as it lives, and lets it
 * answer requests to fill the property list.
 */
#include "surface/PropertySinkBase.h"

PropertySinkBase::PropertySinkBase(NotificationHub& notifications)
    : hub(notifications)
{
    hub.Advise(*this);
}

PropertySinkBase::~PropertySinkBase() { hub.Unadvise(*this); }

Answer PropertySinkBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code != NotifyCode::FillProperties)
        return Answer::none;
    auto& request = notice.As<PropertiesRequest>();
    if (!request.object || !request.list || !GetProperties(request))
        return Answer::none;
    // This needs a shared_ptr that already owns the sink, so derived sinks must be created as
    // shared ones.
    request.sink = shared_from_this();
    return Answer::handled;
}
