$KVExportHeader$w_kvstyle_mst_det_12many.srw
forward
global type w_kvstyle_mst_det_12many from window
end type
type cb_search from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_prior_row from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_next_row from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_add_master from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_delete_master from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_add_detail from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_delete_detail from commandbutton within w_kvstyle_mst_det_12many
end type
type cb_save_changes from commandbutton within w_kvstyle_mst_det_12many
end type
type gs_master_12many from gridsheet within w_kvstyle_mst_det_12many
end type
type gs_detail_12many from gridsheet within w_kvstyle_mst_det_12many
end type
end forward
global type w_kvstyle_mst_det_12many from window
integer Width = 3280
integer Height = 2240
string Title = "Untitled"
cb_search cb_search
cb_prior_row cb_prior_row
cb_next_row cb_next_row
cb_add_master cb_add_master
cb_delete_master cb_delete_master
cb_add_detail cb_add_detail
cb_delete_detail cb_delete_detail
cb_save_changes cb_save_changes
gs_master_12many gs_master_12many
gs_detail_12many gs_detail_12many
end type
global w_kvstyle_mst_det_12many w_kvstyle_mst_det_12many
on w_kvstyle_mst_det_12many.create
this.cb_search=create cb_search
this.cb_prior_row=create cb_prior_row
this.cb_next_row=create cb_next_row
this.cb_add_master=create cb_add_master
this.cb_delete_master=create cb_delete_master
this.cb_add_detail=create cb_add_detail
this.cb_delete_detail=create cb_delete_detail
this.cb_save_changes=create cb_save_changes
this.gs_master_12many=create gs_master_12many
this.gs_detail_12many=create gs_detail_12many
this.Control[]={this.cb_search,&
this.cb_prior_row,&
this.cb_next_row,&
this.cb_add_master,&
this.cb_delete_master,&
this.cb_add_detail,&
this.cb_delete_detail,&
this.cb_save_changes,&
this.gs_master_12many,&
this.gs_detail_12many}
end on
on w_kvstyle_mst_det_12many.destroy
destroy(this.cb_search)
destroy(this.cb_prior_row)
destroy(this.cb_next_row)
destroy(this.cb_add_master)
destroy(this.cb_delete_master)
destroy(this.cb_add_detail)
destroy(this.cb_delete_detail)
destroy(this.cb_save_changes)
destroy(this.gs_master_12many)
destroy(this.gs_detail_12many)
end on
public subroutine search ();gs_master_12many.Retrieve()
if gs_master_12many.GetRow() = 0 then
	gs_detail_12many.Reset()
end if
end subroutine
public subroutine next_row ();gs_master_12many.ScrollToRow(gs_master_12many.GetRow() + 1)
end subroutine
public subroutine prior_row ();gs_master_12many.ScrollToRow(gs_master_12many.GetRow() - 1)
end subroutine
public subroutine add_master ();gs_master_12many.ScrollToRow(gs_master_12many.InsertRow(0))
end subroutine
public subroutine delete_master ();gs_master_12many.DeleteRow(0)
if gs_master_12many.GetRow() = 0 then
	gs_detail_12many.Reset()
end if
end subroutine
public subroutine add_detail ();gs_detail_12many.ScrollToRow(gs_detail_12many.InsertRow(0))
end subroutine
public subroutine delete_detail ();gs_detail_12many.DeleteRow(0)
end subroutine
public subroutine save_changes ();if gs_master_12many.Update() = 1 then
	gs_detail_12many.Update()
end if
end subroutine
event open;gs_master_12many.SetTransObject(sqlca)
gs_detail_12many.SetTransObject(sqlca)
gs_master_12many.Retrieve()
end event
type cb_search from commandbutton within w_kvstyle_mst_det_12many
integer X = 16
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 10
string Text = "Sea&rch"
end type
event clicked;search()
end event
type cb_prior_row from commandbutton within w_kvstyle_mst_det_12many
integer X = 368
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 20
string Text = "&Prior"
end type
event clicked;prior_row()
end event
type cb_next_row from commandbutton within w_kvstyle_mst_det_12many
integer X = 720
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 30
string Text = "&Next"
end type
event clicked;next_row()
end event
type cb_add_master from commandbutton within w_kvstyle_mst_det_12many
integer X = 1072
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 40
string Text = "&Add"
end type
event clicked;add_master()
end event
type cb_delete_master from commandbutton within w_kvstyle_mst_det_12many
integer X = 1424
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 50
string Text = "&Delete"
end type
event clicked;delete_master()
end event
type cb_add_detail from commandbutton within w_kvstyle_mst_det_12many
integer X = 1776
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 60
string Text = "Add De&tail"
end type
event clicked;add_detail()
end event
type cb_delete_detail from commandbutton within w_kvstyle_mst_det_12many
integer X = 2128
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 70
string Text = "Delete Deta&il"
end type
event clicked;delete_detail()
end event
type cb_save_changes from commandbutton within w_kvstyle_mst_det_12many
integer X = 2480
integer Y = 16
integer Width = 336
integer Height = 88
integer TabOrder = 80
string Text = "&Save"
end type
event clicked;save_changes()
end event
type gs_master_12many from gridsheet within w_kvstyle_mst_det_12many
integer X = 0
integer Y = 120
integer Width = 3248
integer Height = 960
integer TabOrder = 90
boolean VScrollBar = false
end type
type gs_detail_12many from gridsheet within w_kvstyle_mst_det_12many
integer X = 0
integer Y = 1088
integer Width = 3248
integer Height = 1044
integer TabOrder = 100
end type
