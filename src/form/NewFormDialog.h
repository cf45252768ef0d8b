/*
 * Asks for a new form's style and data source, as one optional answer.
 */
#pragma once

#include "form/FormStyles.h"

#include <optional>

namespace DataSource {
enum Button { quickSelect = 4140, sqlSelect, query };
}

struct NewForm {
    FormStyle style;
    int dataSource;
};

std::optional<NewForm> AskForNewForm(PainterRecord&); // none: the dialog was left
