#pragma once

struct PainterOpenRequest;
class Library;
class PainterRecord;

// What only an application does when it is opened and saved. Its record is one of the painter's services.
bool ReadApplicationRecord(PainterRecord&, PainterOpenRequest const&);
bool WriteApplicationText(PainterRecord&); // with the declarations and events that only applications have
bool StoreApplicationRecord(PainterRecord&, Library&);
void MakePaintedApplicationCurrent(PainterRecord&);
