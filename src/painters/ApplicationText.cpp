#include "painters/ApplicationText.h"

#include "painted/PainterRecord.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/system/Application.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "surface/saving/SourcePieces.h"
#include "surface/saving/SourceText.h"

ApplicationRecord& RecordOf(PainterRecord const& painter)
{
    return *painter.services.GetService<ApplicationRecord>();
}

bool ReadApplicationRecord(PainterRecord& painter, PainterOpenRequest const&)
{
    auto& runtime = painter.environment.runtime;
    auto const record = ReadApplication(
        runtime, vmGetEntryName(runtime, painter.entry), vmGetClassLibrary(runtime, painter.entry));
    if (record)
        RecordOf(painter) = *record;
    return record.has_value();
}

bool WriteApplicationText(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto& record = RecordOf(painter);
    record.name = vmGetEntryName(runtime, painter.entry);
    record.path = vmGetClassLibrary(runtime, painter.entry);
    {
        UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
        painter.mainObject->GetSymbol().FindVariable("AppName")->SetValueText(record.name);
    }
    if (!GenerateSource(painter))
        return false;
    auto const object = DescribePaintedObject(painter);
    auto const ref = object.symbol->GetTypeRef();
    return vmSetEntryForwardSource(runtime, painter.entry,
               SourcePieces(runtime, object).Forward() + DeclareSystemVariables(record))
        && vmSetCreateSource(
            runtime, ref, ApplicationCreateEvent(record, ListOwn(object, "this.%s=create %s\r\n")))
        && vmSetDestroySource(
            runtime, ref, ApplicationDestroyEvent(record, ListOwn(object, "destroy(this.%s)\r\n")));
}

std::string WriteRecordOfApplication(PainterRecord& painter)
{
    auto const bytes = WriteApplicationRecord(RecordOf(painter));
    return { reinterpret_cast<char const*>(bytes.data()), bytes.size() };
}

void MakePaintedApplicationCurrent(PainterRecord& painter)
{
    auto const& record = RecordOf(painter);
    if (devMakeApplicationCurrent(painter.environment, record.name, record.path))
        sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
}
