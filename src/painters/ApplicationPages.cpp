#include "painters/ApplicationPages.h"

#include "painted/PainterPage.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/dialogs/PropertySheet.h"
#include "platform/runtime/Classes.h"
#include "platform/system/ApplicationRecord.h"
#include "platform/system/UserMessages.h"
#include "platform/system/ValuePages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/HelpTopics.h"
#include "resources/TextIds.h"

namespace {

class RecordChange final : public UndoUnit {
public:
    RecordChange(ApplicationRecord& changed, ApplicationRecord former)
        : record(changed)
        , other(std::move(former))
    {
    }
    bool Undo() override { return Swap(); }
    bool Redo() override { return Swap(); }
    std::string Description() const override { return LoadString(TextId::PropertyChangeStep); }

private:
    bool Swap()
    {
        std::swap(record, other);
        return true;
    }

    ApplicationRecord& record;
    ApplicationRecord other; // as it was before, or will be again
};

ApplicationRecord& RecordOf(PainterRecord const& painter)
{
    return *painter.services.GetService<ApplicationRecord>();
}

// Variable types

constexpr int typeFields[] = { 7162, 7163, 7164, 7129, 7141 }; // by SystemVariable::Place

void FillTypes(Window page, PainterRecord& painter)
{
    constexpr int longestName = 40;
    for (std::size_t place = 0; int const field : typeFields) {
        SendDlgItemMessage(page, field, EM_LIMITTEXT, longestName);
        SetDlgItemText(page, field, RecordOf(painter).types[place++]);
    }
}

bool TakeTypes(Window page, PainterRecord& painter)
{
    auto types = RecordOf(painter).types;
    for (std::size_t place = 0; int const field : typeFields) {
        auto& type = types[place] = GetDlgItemText(page, field);
        auto const& variable = systemVariables[place++];
        auto& runtime = painter.environment.runtime;
        if (vmGetSystemType(runtime, vmFindSystemClass(runtime, type)) == variable.base)
            continue;
        sysMessageBox(painter.environment, page, LoadString(TextId::ApplicationMessageCaption),
            MB_ICONEXCLAMATION, TextId::IllegalVariableType, variable.name, type, variable.usualType);
        SetFocus(GetDlgItem(page, field));
        SendDlgItemMessage(page, field, EM_SETSEL, 0, -1);
        return false;
    }
    RecordOf(painter).types = types;
    return true;
}

std::intptr_t TypesProcedure(Window page, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return PainterPage { HelpTopic::VariableTypes, FillTypes, TakeTypes }.Receive(
        page, message, wParam, lParam);
}

}

void EditApplicationRecord(PainterRecord& painter)
{
    constexpr int variableTypes = 6082;
    constexpr char const* fontLabels[] = { "Text Font", "Column Font", "Header Font", "Label Font" };
    auto& record = RecordOf(painter);
    auto const before = record;

    std::vector<FontSetting> fonts;
    for (std::size_t use = 0; char const* const label : fontLabels)
        fonts.push_back({ label, record.fonts[use++] });
    auto& text = fonts[ApplicationRecord::text];
    text.hasColours = true;
    text.textColor = record.textColor;
    text.backColor = record.backColor;
    FileSetting icon { "Icon", "Icons (*.ico),*.ico,All Files (*.*),*.*,", record.icon };

    std::vector<PropertyPage> own;
    for (auto& font : fonts)
        own.push_back(vmFontPage(font));
    own.push_back(vmTextPage(icon));
    own.push_back({ variableTypes, TypesProcedure, &painter });
    std::vector<PropertyPage*> pages;
    for (auto& page : own)
        pages.push_back(&page);
    vmRunPropertySheet(painter.frameWindow, LoadString(TextId::ApplicationMessageCaption), pages);

    std::ranges::transform(fonts, record.fonts.begin(), &FontSetting::font);
    record.textColor = text.textColor;
    record.backColor = text.backColor;
    if (record == before)
        return;
    painter.services.GetService<UndoManager>()->Add(std::make_shared<RecordChange>(record, before));
    painter.TellViews(NotifyCode::Changed);
}
