$KVExportHeader$w_first.srw
forward
global type w_first from window
end type
type tab_1 from tab within w_first
end type
type tabpage_1 from userobject within tab_1
end type
type cbx_1 from checkbox within tabpage_1
end type
type tabpage_1 from userobject within tab_1
cbx_1 cbx_1
end type
type tab_1 from tab within w_first
tabpage_1 tabpage_1
end type
type lb_1 from listbox within w_first
end type
end forward
global type w_first from window descriptor "kv_nvo" = "true"  descriptor "a ~"quoted~" key" = "x~~y~r~nz" 
integer X = 40
integer Width = 2000
string Title = "O~'Neil ~~ ~"x~"~t~r~n"
WindowType WindowType = response!
long BackColor = 4294967295
event type long ue_count ( ref string as_text[],  readonly date ad_day ) throws exception,runtimeerror
event ue_key kv_keydown
tab_1 tab_1
lb_1 lb_1
end type
global w_first w_first
type variables
long il_limit = 3
string is_names[]
real ir_rates[]
date id_due
alignment ia_side
end variables
on w_first.create
this.tab_1=create tab_1
this.lb_1=create lb_1
this.Control[]={this.tab_1,&
this.lb_1}
end on
on w_first.destroy
destroy(this.tab_1)
destroy(this.lb_1)
end on
event ue_count;return il_limit
end event
type tab_1 from tab within w_first
integer Width = 1200
boolean Multiline = true
tabpage_1 tabpage_1
end type
on tab_1.create
this.tabpage_1=create tabpage_1
this.Control[]={this.tabpage_1}
end on
on tab_1.destroy
destroy(this.tabpage_1)
end on
type tabpage_1 from userobject within tab_1
string Text = "First page"
cbx_1 cbx_1
end type
on tabpage_1.create
this.cbx_1=create cbx_1
this.Control[]={this.cbx_1}
end on
on tabpage_1.destroy
destroy(this.cbx_1)
end on
type cbx_1 from checkbox within tabpage_1
string Text = "Yes"
end type
type lb_1 from listbox within w_first
event ue_more ( )
string Item[] = {"one","t~"wo~"",""}
end type
