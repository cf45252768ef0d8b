#pragma once

#include "surface/saving/WrittenSource.h"

struct PainterOpenRequest;
class PainterRecord;
struct ApplicationRecord;

// What only an application does when it is opened and saved. Its record is one of the painter's services.
ApplicationRecord& RecordOf(PainterRecord const&);
bool ReadApplicationRecord(PainterRecord&, PainterOpenRequest const&);
bool NameApplication(PainterRecord&);
// With the declarations and events that only applications have.
WrittenSource WriteApplicationText(PainterRecord const&);
std::string WriteRecordOfApplication(PainterRecord&);
void MakePaintedApplicationCurrent(PainterRecord&);
