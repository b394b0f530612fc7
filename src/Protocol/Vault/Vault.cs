using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Vault;

/// <summary>What has gathered for a player while he played, behind a door for which he needs a key.</summary>
public sealed class VaultData : HttpRecord
{
    /// <summary>Where the vault stands in the game data, and in the answer to an opening.</summary>
    public const string KEY = "piggyBank";

    public long CurrentValue;
    public long MaxValue;

    /// <summary>The key that opens the vault.</summary>
    public int ItemID = -1;

    /// <summary>The package in which the merchant sells a key; -1 when he sells none.</summary>
    public int PackageID = -1;

    /// <summary>From 1 on; each holds twice as much as the one before.</summary>
    public int Level;

    /// <summary>The vault doesn't grow any more.</summary>
    public bool IsLargest;

    public bool IsVaultFull => MaxValue > 0 && CurrentValue >= MaxValue;

    /// <summary>There is enough in the vault for a key.</summary>
    public bool IsWorthKey => CurrentValue > 0 && 10 * CurrentValue >= MaxValue;

    protected override void Fields(JsonKeys keys)
    {
        CurrentValue = keys.Long("piggyBankValue", CurrentValue);
        MaxValue = keys.Long("piggyBankMax", MaxValue);
        ItemID = keys.Int("tokenItemId", ItemID);
        PackageID = keys.Int("packageId", PackageID, unless: -1);
        Level = keys.Int("level", Level);
        IsLargest = keys.Bool("isLargest", IsLargest);
    }
}

/// <summary>How the player's vault stands, told to a game that may have missed something.</summary>
public sealed class VaultTold : HttpResult
{
    public VaultData? Vault;

    public override string Name => "PiggyBank";

    protected override void Fields(JsonKeys keys) => Vault = keys.Record(VaultData.KEY, Vault);
}

/// <summary>What a vault can be adorned with.</summary>
public static class VaultThemes
{
    public const string WINTER = "winter";
    public const string HARVEST = "harvest";
}

/// <summary>Opens the vault with a key.</summary>
public sealed class BreakPiggyBank : HttpRequest<VaultOpenedData>
{
    /// <summary>The error when the player has no key, or the vault is empty. Nothing was taken.</summary>
    public const int REFUSED = 841;

    public int ItemId;

    public override string Path => "piggy-bank/break-piggy-bank";

    protected override void Fields(JsonKeys keys) => ItemId = keys.Int("itemId", ItemId);
}

public sealed class VaultOpenedData : HttpResult
{
    /// <summary>What the player has got, with all that raises it.</summary>
    public long ReceivedChips;

    /// <summary>The next vault.</summary>
    public VaultData Vault = new();

    public override string Name => "BreakPiggyBank";

    protected override void Fields(JsonKeys keys)
    {
        ReceivedChips = keys.Long("chips", ReceivedChips);
        Vault = keys.Record(VaultData.KEY, Vault) ?? new();
    }
}

/// <summary>Told at a table when a hand has put something into the vault.</summary>
public sealed class VaultUpdatedData : SocketRecord
{
    public const string COMMAND = "piggy_bank_updated";

    /// <summary>All that is in the vault now.</summary>
    public long value;

    /// <summary>The number of the player's balance by then. Who has opened the vault since has a higher one, and this was the last vault's.</summary>
    public long number;

    protected override void Fields(SocketKeys keys) => (value, number) = (keys.Long("value", value), keys.Long("number", number));
}
