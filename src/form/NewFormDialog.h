#pragma once

class PainterRecord;
struct FormStyle;

namespace DataSource {
enum Button { quickSelect = 4140, sqlSelect, query };
}

// Asks for style and data source of a new form, which then stand in its NewForm. False: the dialog was left.
bool AskForNewForm(PainterRecord&);
FormStyle const& ChosenStyle(PainterRecord const&);
