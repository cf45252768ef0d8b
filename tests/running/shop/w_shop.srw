$KVExportHeader$w_shop.srw
global type w_shop from window
integer Width = 2300
integer Height = 1640
string Title = "Shop"
string MenuName = "m_shop"
end type
event open;gs_customers.SetTransObject(sqlca)
gs_orders.SetTransObject(sqlca)
tab_order.page_lines.gs_lines.SetTransObject(sqlca)
tab_order.page_remarks.gs_remarks.SetTransObject(sqlca)
gs_customers.Retrieve("%")
gs_search.InsertRow(0)
end event
type gs_customers from gridsheet within w_shop
string DataObject = "d_customers"
integer TabOrder = 10
integer X = 0
integer Y = 0
integer Width = 1300
integer Height = 400
end type
event rowfocuschanged;gs_orders.Retrieve(gs_customers.GetItemNumber(gs_customers.GetRow(), "id"))
end event
type gs_orders from gridsheet within w_shop
string DataObject = "d_orders"
integer TabOrder = 20
integer X = 0
integer Y = 420
integer Width = 1300
integer Height = 400
end type
event rowfocuschanged;long ll_order
ll_order = gs_orders.GetItemNumber(gs_orders.GetRow(), "id")
tab_order.page_lines.gs_lines.Retrieve(ll_order)
tab_order.page_remarks.gs_remarks.Retrieve(ll_order)
end event
type tab_order from tab within w_shop
integer TabOrder = 30
integer X = 0
integer Y = 840
integer Width = 1300
integer Height = 620
end type
type page_lines from userobject within tab_order
string Text = "&Parts"
integer X = 10
integer Y = 100
integer Width = 1200
integer Height = 480
end type
type gs_lines from gridsheet within page_lines
string DataObject = "d_lines"
integer TabOrder = 10
integer X = 0
integer Y = 0
integer Width = 1200
integer Height = 400
end type
type page_remarks from userobject within tab_order
string Text = "Remar&ks"
integer X = 10
integer Y = 100
integer Width = 1200
integer Height = 480
end type
type gs_remarks from gridsheet within page_remarks
string DataObject = "d_remarks"
integer TabOrder = 10
integer X = 0
integer Y = 0
integer Width = 1200
integer Height = 400
end type
type sle_note from singlelineedit within w_shop
integer TabOrder = 35
integer X = 0
integer Y = 1470
integer Width = 1300
integer Height = 88
end type
type rb_all from radiobutton within w_shop
string Text = "a&ll"
integer TabOrder = 100
boolean Checked = true
integer X = 1400
integer Y = 20
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Retrieve("%")
end event
type rb_bonn from radiobutton within w_shop
string Text = "&Bonn"
integer TabOrder = 110
integer X = 1400
integer Y = 120
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Retrieve("Bonn")
end event
type rb_ulm from radiobutton within w_shop
string Text = "&Ulm"
integer TabOrder = 120
integer X = 1400
integer Y = 220
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Retrieve("Ulm")
end event
type cb_order from commandbutton within w_shop
string Text = "&New order"
integer TabOrder = 130
integer X = 1400
integer Y = 320
integer Width = 700
integer Height = 88
end type
event clicked;gs_orders.ScrollToRow(gs_orders.InsertRow(0))
end event
type cb_line from commandbutton within w_shop
string Text = "N&ew line"
integer TabOrder = 140
integer X = 1400
integer Y = 420
integer Width = 700
integer Height = 88
end type
event clicked;tab_order.page_lines.gs_lines.ScrollToRow(tab_order.page_lines.gs_lines.InsertRow(0))
end event
type cb_remark from commandbutton within w_shop
string Text = "New re&mark"
integer TabOrder = 150
integer X = 1400
integer Y = 520
integer Width = 700
integer Height = 88
end type
event clicked;tab_order.page_remarks.gs_remarks.ScrollToRow(tab_order.page_remarks.gs_remarks.InsertRow(0))
end event
type cb_delete_order from commandbutton within w_shop
string Text = "&Delete order"
integer TabOrder = 160
integer X = 1400
integer Y = 620
integer Width = 700
integer Height = 88
end type
event clicked;gs_orders.DeleteRow(0)
end event
type cb_delete_line from commandbutton within w_shop
string Text = "Delete l&ine"
integer TabOrder = 170
integer X = 1400
integer Y = 720
integer Width = 700
integer Height = 88
end type
event clicked;tab_order.page_lines.gs_lines.DeleteRow(0)
end event
type cb_save from commandbutton within w_shop
string Text = "&Save"
integer TabOrder = 180
integer X = 1400
integer Y = 820
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Update()
gs_orders.Update()
tab_order.page_lines.gs_lines.Update()
tab_order.page_remarks.gs_remarks.Update()
end event
type gs_search from gridsheet within w_shop
string DataObject = "d_search"
integer TabOrder = 190
integer X = 1400
integer Y = 920
integer Width = 700
integer Height = 170
end type
type cb_search from commandbutton within w_shop
string Text = "Sea&rch"
integer TabOrder = 200
integer X = 1400
integer Y = 1100
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Retrieve(gs_search.GetItemString(1, "town"))
end event
type cbx_fresh from checkbox within w_shop
string Text = "&Fresh"
integer TabOrder = 210
integer X = 1400
integer Y = 1200
integer Width = 700
integer Height = 88
end type
event clicked;gs_customers.Retrieve(gs_search.GetItemString(1, "town"))
end event
type cb_cancel from commandbutton within w_shop
string Text = "&Cancel"
integer TabOrder = 220
boolean Cancel = true
integer X = 1400
integer Y = 1300
integer Width = 700
integer Height = 88
end type
event clicked;Close(w_shop)
end event
