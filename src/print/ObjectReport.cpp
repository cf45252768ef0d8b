/*
 * Prints the report of a window, user object, gridsheet or proxy from the attribute block of a
 * default instance. PrintObject builds the block and an ObjectReport walks it: picture, heading,
 * attributes and scripts of the object itself, then its controls, then the nonvisual objects
 * declared in the same entry. The report options are asked at each part, so the walk through the
 * controls takes place even if it prints nothing. Property lines are left to PrintProperties.
 */
#include "print/ObjectReport.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/values/Formats.h"
#include "print/ClassTexts.h"
#include "print/LayoutPicture.h"
#include "print/PropertyLines.h"

namespace {

class ObjectReport {
public:
    ObjectReport(ReportWriter& report, Runtime& classes, AttributeBlock const& object)
        : writer(report)
        , runtime(classes)
        , main(object)
        , ref(vmGetInstanceClass(*object.classInfo))
    {
    }

    void Print()
    {
        bool const isWindow = main.typeCode == SystemType::Window;
        // Nonvisual objects have neither a picture nor attributes in the report, whatever the
        // options say.
        bool const isVisual = !DescendsFrom(main.typeCode, SystemType::NonVisualObject);
        std::string const name = vmGetClassName(runtime, ref);
        std::string_view const kind = isWindow             ? "Window"
            : main.typeCode == SystemType::GridsheetObject ? "Gridsheet"
                                                           : "User Object";
        writer.BeginObject(FormatText("%s: %s", kind, name));
        if (isVisual && writer.options.Has(ReportPart::windowPicture))
            PrintLayoutPicture(writer, main);

        writer.KeepTogether(isWindow ? 5 : 10);
        bool const hasAttributes = writer.options.Has(ReportPart::windowAttributes);
        // The heading also introduces the list of controls, so it is needed when the object's own
        // attributes are switched off.
        if (hasAttributes || writer.options.Has(ReportPart::windowObjects))
            writer.Heading(Title(kind, name));
        if (hasAttributes && isVisual)
            PrintAttributes(main);
        if (writer.options.Has(ReportPart::windowScripts)) {
            PrintDeclarations(writer, runtime, ref);
            PrintEventScripts(writer, runtime, ref);
            PrintFunctions(writer, runtime, ref);
            PrintStructures(writer, runtime, ref.entry);
        }
        PrintControls(main);
        // These objects are not among the children of the block, so they are looked up by class.
        // Each gets a default instance and a block of its own and is then printed like a control;
        // one that cannot be created is passed over.
        for (auto const& each : vmListClassesOfKind(runtime, ref.entry, SystemType::NonVisualObject))
            if (auto const object = vmCreateDefaultInstance(runtime, each.ref))
                PrintControl(vmFillAttributes(runtime, object));
    }

private:
    std::string Title(std::string_view kind, std::string_view name) const
    {
        if (!vmIsInheritedClass(runtime, ref))
            return FormatText("\r\n\n%s: %s\r\n", kind, name);
        auto const ancestor = vmGetClassName(runtime, vmGetAncestorClass(runtime, ref));
        return FormatText("\r\n\n%s: %s inherited from %s\r\n", kind, name, ancestor);
    }

    void PrintAttributes(AttributeBlock const& object)
    {
        // A type without a row, or with a row that lists no properties, gives an empty list.
        // PrintProperties takes that as a wish for all saved properties.
        auto const* const kind = FindReportKind(object.typeCode);
        PrintProperties(
            writer, *object.classInfo, object.typeCode, kind ? kind->properties : std::string_view());
    }

    // Tabs with their pages, and bands, are part of this object; what lies in a placed user object has a
    // report of its own.
    void PrintControls(AttributeBlock const& container)
    {
        for (AttributeBlock const& control : container.children) {
            // Once the job has failed, further output is pointless, and leaving here also ends the
            // recursion at each level.
            if (vmPrintHasFailed(writer.job))
                return;
            if (control.typeCode == SystemType::MdiClient && writer.options.Has(ReportPart::windowObjects))
                continue; // nobody has placed it
            PrintControl(control);
            // For a window with a tab, the tab is entered because of its own type and its page
            // because the container is a tab. A button on that page is printed but not entered,
            // and neither is a user object placed directly on the window.
            if (control.typeCode == SystemType::Tab || container.typeCode == SystemType::Tab
                || control.typeCode == SystemType::GridsheetBand)
                PrintControls(control);
        }
    }

    void PrintControl(AttributeBlock const& control)
    {
        ClassRef const own = vmGetInstanceClass(*control.classInfo);
        if (writer.options.Has(ReportPart::windowObjects)) {
            writer.KeepTogether(writer.options.Has(ReportPart::windowObjectsAttributes) ? 9 : 3);
            writer.Heading(ControlTitle(control, own));
            if (writer.options.Has(ReportPart::windowObjectsAttributes))
                PrintAttributes(control);
        }
        if (writer.options.Has(ReportPart::windowObjectsScripts))
            PrintEventScripts(writer, runtime, own);
    }

    std::string ControlTitle(AttributeBlock const& control, ClassRef own) const
    {
        auto const* const kind = FindReportKind(control.typeCode);
        // A control derived from a user's class counts as a user object, even if its system type
        // has a row in the report kinds.
        std::string_view const kindName = vmUserAncestor(runtime, own) ? "User Object"
            : kind                                                     ? kind->name
                                                                       : SystemTypeName(control.typeCode);
        std::string const ancestor = vmGetQualifiedClassName(runtime, vmGetAncestorClass(runtime, own));
        // For a control cb_ok inherited from the window w_base, the ancestor's name has w_base
        // before the backquote, and the title shows w_base::cb_ok.
        auto const quote = FindAtCharacter(ancestor, "`");
        return quote == std::string::npos
            ? FormatText("\r\n\n%s: %s\r\n", kindName, control.name)
            : FormatText("\r\n\n%s: %s::%s\r\n", kindName, ancestor.substr(0, quote), control.name);
    }

    ReportWriter& writer;
    Runtime& runtime;
    // Only a reference: the block must outlive the report, as the local one in PrintObject does.
    AttributeBlock const& main;
    ClassRef const ref;
};

}

bool PrintObject(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    auto const instance = vmCreateDefaultInstance(runtime, ref);
    if (!instance)
        return false;
    AttributeBlock const block = vmFillAttributes(runtime, instance);
    ObjectReport(writer, runtime, block).Print();
    return true;
}
