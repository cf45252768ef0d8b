$KVExportHeader$w_kvstyle_freeform.srw
forward
global type w_kvstyle_freeform from window
end type
type cb_search from commandbutton within w_kvstyle_freeform
end type
type cb_prior_row from commandbutton within w_kvstyle_freeform
end type
type cb_next_row from commandbutton within w_kvstyle_freeform
end type
type cb_add_row from commandbutton within w_kvstyle_freeform
end type
type cb_delete_row from commandbutton within w_kvstyle_freeform
end type
type cb_save_changes from commandbutton within w_kvstyle_freeform
end type
type gs_freeform from gridsheet within w_kvstyle_freeform
end type
end forward
global type w_kvstyle_freeform from window
integer Width = 3280
integer Height = 2240
string Title = "Untitled"
cb_search cb_search
cb_prior_row cb_prior_row
cb_next_row cb_next_row
cb_add_row cb_add_row
cb_delete_row cb_delete_row
cb_save_changes cb_save_changes
gs_freeform gs_freeform
end type
global w_kvstyle_freeform w_kvstyle_freeform
on w_kvstyle_freeform.create
this.cb_search=create cb_search
this.cb_prior_row=create cb_prior_row
this.cb_next_row=create cb_next_row
this.cb_add_row=create cb_add_row
this.cb_delete_row=create cb_delete_row
this.cb_save_changes=create cb_save_changes
this.gs_freeform=create gs_freeform
this.Control[]={this.cb_search,&
this.cb_prior_row,&
this.cb_next_row,&
this.cb_add_row,&
this.cb_delete_row,&
this.cb_save_changes,&
this.gs_freeform}
end on
on w_kvstyle_freeform.destroy
destroy(this.cb_search)
destroy(this.cb_prior_row)
destroy(this.cb_next_row)
destroy(this.cb_add_row)
destroy(this.cb_delete_row)
destroy(this.cb_save_changes)
destroy(this.gs_freeform)
end on
public subroutine search ();gs_freeform.Retrieve()
end subroutine
public subroutine next_row ();gs_freeform.ScrollToRow(gs_freeform.GetRow() + 1)
end subroutine
public subroutine prior_row ();gs_freeform.ScrollToRow(gs_freeform.GetRow() - 1)
end subroutine
public subroutine add_row ();gs_freeform.ScrollToRow(gs_freeform.InsertRow(0))
end subroutine
public subroutine delete_row ();gs_freeform.DeleteRow(0)
end subroutine
public subroutine save_changes ();gs_freeform.Update()
end subroutine
event open;gs_freeform.SetTransObject(sqlca)
gs_freeform.Retrieve()
end event
type cb_search from commandbutton within w_kvstyle_freeform
integer X = 16
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 10
string Text = "Sea&rch"
end type
event clicked;search()
end event
type cb_prior_row from commandbutton within w_kvstyle_freeform
integer X = 368
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 20
string Text = "&Prior"
end type
event clicked;prior_row()
end event
type cb_next_row from commandbutton within w_kvstyle_freeform
integer X = 720
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 30
string Text = "&Next"
end type
event clicked;next_row()
end event
type cb_add_row from commandbutton within w_kvstyle_freeform
integer X = 1072
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 40
string Text = "&Add"
end type
event clicked;add_row()
end event
type cb_delete_row from commandbutton within w_kvstyle_freeform
integer X = 1424
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 50
string Text = "&Delete"
end type
event clicked;delete_row()
end event
type cb_save_changes from commandbutton within w_kvstyle_freeform
integer X = 1776
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 60
string Text = "&Save"
end type
event clicked;save_changes()
end event
type gs_freeform from gridsheet within w_kvstyle_freeform
integer X = 0
integer Y = 0
integer Width = 3248
integer Height = 2132
integer TabOrder = 70
boolean Border = false
boolean VScrollBar = false
end type
