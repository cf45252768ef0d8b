#pragma once

class PainterRecord;

void DeleteForm(PainterRecord&); // asks for one, and deletes it with its Gridsheets
