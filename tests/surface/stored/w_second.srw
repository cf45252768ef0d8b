$KVExportHeader$w_second.srw
forward
global type w_second from w_first
end type
type cb_new from commandbutton within w_second
end type
end forward
global type w_second from w_first descriptor "kv_nvo" = "false" 
integer X = 0
string Title = ""
long il_limit = 7
real ir_rates[] = {1.5, 2.5}
date id_due = Date("2024-05-06") // holidays
alignment ia_side = center!
cb_new cb_new
end type
global w_second w_second
on w_second.create
int iCurrent
call super::create
this.cb_new=create cb_new
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.cb_new
end on
on w_second.destroy
call super::destroy
destroy(this.cb_new)
end on
type tab_1 from w_first`tab_1 within w_second
integer Width = 1600
end type
type tabpage_1 from w_first`tabpage_1 within tab_1
end type
type cbx_1 from w_first`cbx_1 within tabpage_1
boolean Checked = true
end type
type lb_1 from w_first`lb_1 within w_second
string Item[]
end type
type cb_new from commandbutton within w_second
integer TabOrder = 30
end type
