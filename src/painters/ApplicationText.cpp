/*
 * Moves an application between its library entry, the record among the painter's services, and its
 * source text. Reading fills the record, naming brings its name and path in line with the entry,
 * and writing adds the application's declarations and events to the general text of a painted
 * object. Making it current uses the name and path in the record, so these have to be up to date
 * by then.
 */
#include "painters/ApplicationText.h"

#include "painted/PainterRecord.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/system/Application.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"
#include "surface/saving/SourcePieces.h"
#include "surface/saving/SourceText.h"

// The service is not checked for null, so the painter must have registered it. The record can be
// changed even through a const painter.
ApplicationRecord& RecordOf(PainterRecord const& painter)
{
    return *painter.services.GetService<ApplicationRecord>();
}

bool ReadApplicationRecord(PainterRecord& painter, PainterOpenRequest const&)
{
    auto& runtime = painter.environment.runtime;
    auto const record = ReadApplication(
        runtime, vmGetEntryName(runtime, painter.entry), vmGetClassLibrary(runtime, painter.entry));
    // If reading fails, the record keeps what it had and the caller gets false.
    if (record)
        RecordOf(painter) = *record;
    return record.has_value();
}

bool NameApplication(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto& record = RecordOf(painter);
    auto const name = vmGetEntryName(runtime, painter.entry);
    // Compared before record.name is overwritten below, since afterwards the difference could not
    // be seen.
    if (record.name != name) {
        // Lasts to the end of this block, so that the new AppName does not become an undo step of
        // its own.
        UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
        painter.mainObject->GetSymbol().FindVariable("AppName")->SetValueText(name);
    }
    record.name = name;
    record.path = vmGetClassLibrary(runtime, painter.entry);
    return true;
}

WrittenSource WriteApplicationText(PainterRecord const& painter)
{
    auto const& record = RecordOf(painter);
    auto const application = DescribePaintedObject(painter);
    WrittenSource source;
    WriteObject(painter.environment.runtime, application, source);
    source.front().text += DeclareSystemVariables(record);
    // A copy, because the insertion below may move the pieces that source holds.
    auto const object = source.front().object;
    // Needs at least two pieces. Forward, type, events becomes forward, type, create, destroy,
    // events.
    auto const events = source.begin() + 2; // behind the forward part and the type
    source.insert(events,
        { { object, PieceKind::create,
              ApplicationCreateEvent(record, ListOwn(application, "this.%s=create %s\r\n")) },
            { object, PieceKind::destroy,
                ApplicationDestroyEvent(record, ListOwn(application, "destroy(this.%s)\r\n")) } });
    return source;
}

std::string WriteRecordOfApplication(PainterRecord& painter)
{
    // The bytes are binary, so the length is passed along; a zero byte would otherwise end the
    // string early.
    auto const bytes = WriteApplicationRecord(RecordOf(painter));
    return { reinterpret_cast<char const*>(bytes.data()), bytes.size() };
}

void MakePaintedApplicationCurrent(PainterRecord& painter)
{
    auto const& record = RecordOf(painter);
    // The shell is told only when the switch has succeeded.
    if (devMakeApplicationCurrent(painter.environment, record.name, record.path))
        sysNotifyShell(painter.environment, PainterMessage::OptionsChanged);
}
