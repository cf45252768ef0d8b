$KVExportHeader$w_third.srw
forward
global type w_third from w_second
end type
end forward
global type w_third from w_second
integer Width = 2500
end type
global w_third w_third
on w_third.create
call super::create
end on
on w_third.destroy
call super::destroy
end on
type tab_1 from w_second`tab_1 within w_third
end type
type tabpage_1 from w_second`tabpage_1 within tab_1
end type
type cbx_1 from w_second`cbx_1 within tabpage_1
boolean Checked = false
end type
type lb_1 from w_second`lb_1 within w_third
string Item[] = {"again"}
end type
type cb_new from w_second`cb_new within w_third
end type
