/*
 * Serves the notifications about the document of an OLE control. Depending on the code, the
 * control repaints, takes note of changed data or a new size, or its attributes are written into
 * the words of the record as the answer. A code without a case leaves the record as it is.
 */
#include "KVUDO90.h"
#include "controls/OleControlObject.h"

// Programs that show the document of an OLE control tell and ask by number.
void KVWS_SubOLENotify(OleNotification& record, AttributeBlock const& block)
{
    auto* const control = AsOleControl(dynamic_cast<ControlObject*>(WindowObjectBase::Of(block.window)));
    if (!control)
        return;
    auto const& own = control->GetAttributes();
    auto& words = record.words;
    switch (record.code) {
    case 0:
    case 7:
        return control->Repaint();
    case 6:
    case 8:
    case 23:
    case 24:
        return control->OnDataChanged();
    case 30:
        words[0] = 1;
        return;
    case 31:
        // The words are edges, not sizes: 10, 20, 110, 70 gives 100 by 50.
        return control->OnNewSize(
            { static_cast<int>(words[2] - words[0]), static_cast<int>(words[3] - words[1]) });
    case 50:
        words[0] = static_cast<std::intptr_t>(own.window.value);
        return;
    case 53:
        words[0] = own.x;
        words[1] = own.y;
        words[2] = own.x + own.width;
        words[3] = own.y + own.height;
        return;
    case 60:
        words[0] = own.textColor;
        return;
    case 61:
        words[0] = own.backColor;
        return;
    // The address of the control's own font, not a copy.
    case 62:
        words[0] = reinterpret_cast<std::intptr_t>(&own.font);
        return;
    case 63:
        words[0] = own.As<OleExtension>().alignment;
        return;
    }
}
