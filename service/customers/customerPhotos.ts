import { z } from 'zod';
import { CUSTOMER_PHOTO_MAX, customerPhotoSchema } from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { readCustomer } from './customerBook';

const PATH = '/api/v1/customers/:id/photo';

export const customerPhotoCalls: Call[] = [
  defineCall({
    method: 'GET',
    path: PATH,
    access: 'user',
    reply: customerPhotoSchema.optional(),
    answer: (context) => {
      const { id } = readCustomer(context, context.param('id'));
      const row = context.database.get('SELECT photo FROM customer_photos WHERE customer_id = ?', id);
      return row && { photo: String(row.photo) };
    },
  }),
  defineCall({
    method: 'POST',
    path: PATH,
    access: 'user',
    bodyLimit: CUSTOMER_PHOTO_MAX + 1024,
    reply: z.object({ photoAt: z.string() }),
    answer: (context) => {
      const { database, now } = context;
      const { id, photoAt: before } = readCustomer(context, context.param('id'));
      const { photo } = context.body(customerPhotoSchema);
      // Devices keep each photo under its time: a new one needs another.
      const earliest = before ? Date.parse(before) + 1 : 0;
      const photoAt = new Date(Math.max(now.getTime(), earliest)).toISOString();
      database.run('INSERT OR REPLACE INTO customer_photos (customer_id, photo) VALUES (?, ?)', id, photo);
      database.run('UPDATE customers SET photoAt = ? WHERE id = ?', photoAt, id);
      return { photoAt };
    },
  }),
  defineCall({
    method: 'DELETE',
    path: PATH,
    access: 'user',
    reply: z.void(),
    answer: (context) => {
      const { id } = readCustomer(context, context.param('id'));
      context.database.run('DELETE FROM customer_photos WHERE customer_id = ?', id);
      context.database.run('UPDATE customers SET photoAt = NULL WHERE id = ?', id);
    },
  }),
];
