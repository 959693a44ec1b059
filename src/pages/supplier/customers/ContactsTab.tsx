import { useEffect } from 'react';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Contact } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { ending } from '@/services/refusals';
import { PersonCard, usePeople } from './PersonCard';
import { PageRows, type TabProps, useNumberedPages } from './pages';

/** The people to speak to at the customer's. */
export function ContactsTab({ storeId, stamp }: TabProps) {
  const pages = useNumberedPages<Contact>((paging, done) =>
    SupplierStoreService.getStoreContact({ storeId, ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  const actions = usePeople<Contact>({
    what: '联系人',
    read: SupplierStoreService.getContactDetail,
    setDefault(
      { Id: contactId, Name: name = '', PhoneNumber: mobile = '', Title: position, Remark: remark },
      isDefault,
      done,
    ) {
      const contact = { storeId, contactId, name, mobile, position, remark, isDefault };
      SupplierStoreService.updateStoreContact(contact, ending('修改成功', '', done));
    },
    remove: ({ Id }, done) => SupplierStoreService.deleteStoreContact(Id, ending('删除成功', '', done)),
    load: () => pages.load(pages.page),
  });

  const edit = ({ Id: contactId }: Contact) =>
    NavigateHelper.navigate('StoreContactAdd', { storeId, contactId, refresh: () => pages.load() });

  return (
    <PageRows
      pages={pages}
      emptyText="暂无联系人"
      renderRow={(contact) => (
        <PersonCard
          key={contact.Id}
          picture={contact.avatar}
          name={(contact.Name || contact.nick || '') + (contact.PhoneNumber ? `（${contact.PhoneNumber}）` : '')}
          lines={[`职务：${contact.Title || '暂无'}`]}
          row={contact}
          actions={actions}
          onEdit={() => edit(contact)}
        />
      )}
    />
  );
}
