import { FlatList, StyleSheet, View } from 'react-native';
import { Address } from '@/components/places/Address';
import { user } from '@/core/context/account';
import type { Command } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { isOff, isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Search } from '@/kit/fields/Search';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import {
  type AddressRow,
  AddressService,
  type AreaAddress,
  isSameAddress,
  StoreAddressService,
  toAreaAddress,
} from '@/services/places/address';

interface State extends FrameState {
  rows: AreaAddress[];
  chosen: Partial<AreaAddress>;
  enableEdit: boolean;
}

/** The address book, which also serves as a chooser. */
export default class AddressList extends BasePage<State> {
  private params = this.getNavigationParams<'AddressList'>();
  private fkId = this.params.fkId ?? user.fkId;
  private fkFlag = this.params.fkFlag ?? user.fkFlag;
  private worker = isOn(this.params.worker);
  private setDefault = !isOff(this.params.setDefault);
  private keyword = '';
  private service = this.fkFlag === 2 && !this.worker ? AddressService : StoreAddressService;

  override state: State = {
    pageTitle: this.params.pageTitle ?? '地址列表',
    isShowLoadAnim: true,
    isLoad: true,
    rows: [],
    chosen: this.params.onCallBackEvent?.('get') ?? {},
    enableEdit: true,
  };

  override _componentDidMount() {
    Setting.Wholesale.storeConfig(
      (config) => {
        this.setState({ enableEdit: this.worker || Number(config.ForbidDeliveryEdit) !== 1 });
        this.refresh();
      },
      { anew: true },
    );
  }

  override refresh() {
    this.load<AddressRow[]>(
      (done) => this.service.loadUserAddressList({ fkId: this.fkId, keyword: this.keyword }, done),
      (answer) => {
        const rows = answer.map(toAreaAddress);
        const { chosen } = this.state;
        const byDefault = this.setDefault && !chosen.id ? rows.findLast((row) => row.isDefault) : undefined;
        this.setState({ rows, chosen: byDefault ?? chosen });
      },
    );
  }

  /** It may have been corrected on a page that an earlier list had opened: what is handed back is what it says now. */
  override parseCommander([command, told]: Command) {
    if (command !== 'address_changed') return;
    const renewed = <A extends Partial<AreaAddress>>(one: A) => (one.id === told.id ? told : one);
    this.setState(({ rows, chosen }) => ({ rows: rows.map(renewed), chosen: renewed(chosen) }));
  }

  /** Of two equal addresses only one is chosen: the other can be deleted or changed. */
  private isChosen({ id }: AreaAddress): boolean {
    const { rows, chosen } = this.state;
    return id === (chosen.id || rows.find((row) => isSameAddress(row, chosen))?.id);
  }

  onSelectAddressEvent = (chosen: AreaAddress) => {
    if (!this.params.onCallBackEvent) return this.openEditPage(chosen);
    if (this.isOnTop()) this.setState({ chosen }, NavigateHelper.goBack);
  };

  override _componentWillUnmount() {
    const { chosen } = this.state;
    if (chosen.id) this.params.onCallBackEvent?.('set', chosen as AreaAddress);
  }

  openEditPage = (address?: AreaAddress) => {
    if (!this.state.enableEdit) return;
    // As it stands now: the list may have been read again before the change has been answered.
    const isChosen = !!address && this.isChosen(address);
    NavigateHelper.navigate('AddressAdd', {
      fkId: this.fkId,
      fkFlag: this.service === AddressService ? 2 : 1,
      address,
      // The caller's current address stays.
      enableDelete: !!address && !isChosen,
      callback: (saved: AreaAddress) => {
        if (isChosen) this.setState({ chosen: saved });
      },
      refresh: this.refresh,
    });
  };

  override _render() {
    const { rows, enableEdit } = this.state;
    return (
      <View style={pageStyles.flex1}>
        {this.fkFlag === 1 ? (
          <Search
            style={styles.search}
            placeholder="请输入收货人/手机号码/地址"
            onChangeText={(text: string) => {
              this.keyword = text;
            }}
            onPress={() => this.refresh()}
          />
        ) : null}
        <FlatList
          data={rows}
          keyboardShouldPersistTaps="handled"
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          keyExtractor={(row) => String(row.id)}
          ListEmptyComponent={<Placeholder text={this.keyword ? '没有符合条件的收货地址' : '还没有收货地址'} />}
          renderItem={({ item }) => (
            <Address
              {...item}
              style={styles.card}
              showDefault
              isChecked={this.isChosen(item)}
              isEdit={enableEdit}
              onCallBackEvent={() => void this.onSelectAddressEvent(item)}
              onEditEvent={() => this.openEditPage(item)}
            />
          )}
        />
        {enableEdit ? (
          <FootBar>
            <Button size="lg" type="primary" title="+新增地址" onPress={() => this.openEditPage()} />
          </FootBar>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: { margin: theme.cardGap, marginBottom: 0, backgroundColor: theme.cardColor },
  card: { borderRadius: theme.cardRadius },
});
