CREATE TABLE country (
    code CHAR(2) PRIMARY KEY,
    name VARCHAR(40) NOT NULL
);
INSERT INTO country VALUES
    ('AT', 'Austria'), ('BE', 'Belgium'), ('CH', 'Switzerland'), ('DE', 'Germany'), ('DK', 'Denmark'),
    ('ES', 'Spain'), ('FR', 'France'), ('GB', 'United Kingdom'), ('IE', 'Ireland'), ('IT', 'Italy'),
    ('NL', 'Netherlands'), ('NO', 'Norway'), ('PL', 'Poland'), ('PT', 'Portugal'), ('SE', 'Sweden');

CREATE TABLE customer (
    id INTEGER PRIMARY KEY,
    name VARCHAR(40) NOT NULL,
    city VARCHAR(30),
    country CHAR(2) REFERENCES country,
    kind CHAR(1) NOT NULL DEFAULT 'P',
    active INTEGER NOT NULL DEFAULT 1,
    since DATE,
    phone VARCHAR(15),
    credit DECIMAL(10, 2),
    note VARCHAR(200)
);
INSERT INTO customer VALUES
    (1, 'Anna Berg', 'Lund', 'SE', 'P', 1, '1996-03-14', '0461234567', 500, NULL),
    (2, 'Baker & Sons', 'Leeds', 'GB', 'F', 1, '1998-11-02', '1132496000', 25000, 'Wants its invoices on paper, and two copies of each.'),
    (3, 'Carlos Duarte', 'Porto', 'PT', 'P', 1, '1999-01-20', '2220834500', 750, NULL),
    (4, 'Delta Bikes', 'Gent', 'BE', 'F', 1, '1999-06-30', '0925556600', 12000, 'Closed in August.'),
    (5, 'Emma Fischer', 'Graz', 'AT', 'P', 0, '1997-09-09', '0316872000', 0, 'Moved, and left no address.'),
    (6, 'Fjord Sport', 'Bergen', 'NO', 'F', 1, '2000-02-17', '5555310000', 18000, NULL),
    (7, 'Giulia Conti', 'Parma', 'IT', 'P', 1, '2000-05-05', '0521218000', 600, NULL),
    (8, 'House of Wheels', 'Cork', 'IE', 'F', 1, '1996-12-01', '2142765000', 9000, 'Fetches what it orders.'),
    (9, 'Ines Romero', 'Cádiz', 'ES', 'P', 1, '2001-07-23', '9562410010', 400, NULL),
    (10, 'Jan de Wit', 'Delft', 'NL', 'P', 1, '2001-08-11', '1526021860', 450, NULL),
    (11, 'Kruse Fahrräder', 'Kiel', 'DE', 'F', 1, '1998-04-04', '0431901000', 30000, 'Pays within ten days.'),
    (12, 'Louis Martin', 'Nantes', 'FR', 'P', 0, '1999-10-10', '0240419000', 0, NULL),
    (13, 'Marta Nowak', 'Gdynia', 'PL', 'P', 1, '2002-01-08', '5866688220', 300, NULL),
    (14, 'Nordic Tours', 'Aarhus', 'DK', 'F', 1, '2001-03-27', '8940200010', 15000, 'Rents out what it buys: wants spare parts.'),
    (15, 'Oliver Weber', 'Chur', 'CH', 'P', 1, '2002-02-02', '0812544111', 800, NULL);

CREATE TABLE article (
    number INTEGER PRIMARY KEY,
    name VARCHAR(40) NOT NULL,
    price DECIMAL(8, 2) NOT NULL,
    stock INTEGER NOT NULL DEFAULT 0
);
INSERT INTO article VALUES
    (100, 'City bicycle', 420, 12), (110, 'Touring bicycle', 690, 7), (120, 'Child''s bicycle', 180, 15),
    (200, 'Helmet', 45, 60), (210, 'Gloves', 19.5, 80), (300, 'Lamp', 24.9, 44), (310, 'Bell', 6.5, 120),
    (320, 'Lock', 32, 38), (400, 'Tyre', 21, 90), (410, 'Pump', 15.9, 35);

CREATE TABLE orders (
    id INTEGER PRIMARY KEY,
    customer INTEGER NOT NULL REFERENCES customer,
    day DATE NOT NULL,
    delivery CHAR(1) NOT NULL DEFAULT 'M',
    paid INTEGER NOT NULL DEFAULT 0
);
INSERT INTO orders VALUES
    (1, 2, '2002-01-03', 'M', 1), (2, 4, '2002-01-07', 'M', 1), (3, 8, '2002-01-09', 'F', 1),
    (4, 1, '2002-01-15', 'M', 0), (5, 11, '2002-01-16', 'M', 1), (6, 14, '2002-01-21', 'M', 0),
    (7, 2, '2002-01-28', 'M', 0), (8, 13, '2002-01-30', 'F', 0), (9, 6, '2002-02-01', 'M', 0);

CREATE TABLE order_item (
    orders INTEGER NOT NULL REFERENCES orders,
    line INTEGER NOT NULL,
    article INTEGER NOT NULL REFERENCES article,
    pieces INTEGER NOT NULL DEFAULT 1,
    PRIMARY KEY (orders, line)
);
INSERT INTO order_item VALUES
    (1, 1, 100, 5), (1, 2, 320, 5), (2, 1, 110, 3), (2, 2, 400, 12), (3, 1, 120, 4), (3, 2, 200, 4),
    (4, 1, 300, 1), (5, 1, 100, 10), (5, 2, 310, 20), (5, 3, 410, 10), (6, 1, 110, 6), (6, 2, 200, 12),
    (6, 3, 400, 12), (7, 1, 210, 15), (8, 1, 120, 1), (8, 2, 310, 1), (9, 1, 110, 4), (9, 2, 300, 4);
