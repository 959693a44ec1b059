import { user } from '@/core/context/account';
import { locks } from '@/core/context/locks';
import { NavigateHelper } from '@/core/navigation/navigate';
import { DecorateService } from '@/services/site/decorate';

const LOCK = 'global_inital_site';

/**
 * A mall without goods is set up first. Asked once per login, and only of those whose duty it is; only an answer counts:
 * after a failed check the next page asks again.
 */
export function checkSite(isDuty: (dutyType: number) => boolean): void {
  if (locks.get(LOCK) || !isDuty(Number(user.manager.DutyType))) return;
  locks.lock(LOCK);
  DecorateService.hasInitialData((ok, hasData) => {
    if (!ok) locks.unlock(LOCK);
    else if (!hasData) NavigateHelper.navigate('SupplierSite');
  });
}
