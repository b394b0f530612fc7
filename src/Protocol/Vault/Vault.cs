using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Vault;

/// <summary>A player's vault, in which chips gather while they play. They need a key to open it and get the chips.</summary>
public sealed class VaultData : HttpRecord
{
    /// <summary>The name of the member that holds the vault, in the game data and in the answer to <see cref="BreakPiggyBank"/>.</summary>
    public const string KEY = "piggyBank";

    public long CurrentValue;
    public long MaxValue;

    /// <summary>The item number of the key that opens the vault; -1 if only its tag is known.</summary>
    public int ItemID = -1;
    public string ItemTag = "";

    /// <summary>The merchant's package that contains a key; -1 if there is none.</summary>
    public int PackageID = -1;

    /// <summary>The level of the vault, from 1 on. Each level holds twice as much as the one before.</summary>
    public int Level;

    /// <summary>Whether the vault has reached its highest level. Null if the server doesn't say so.</summary>
    public bool? IsLargest;

    public bool IsVaultFull => MaxValue > 0 && CurrentValue >= MaxValue;

    /// <summary>Whether the vault is at least a tenth full, so that opening it is worth a key.</summary>
    public bool IsWorthKey => CurrentValue > 0 && 10 * CurrentValue >= MaxValue;

    protected override void Fields(JsonKeys keys)
    {
        CurrentValue = keys.Long("piggyBankValue", CurrentValue);
        MaxValue = keys.Long("piggyBankMax", MaxValue);
        ItemID = keys.Int("tokenItemId", ItemID);
        ItemTag = keys.Text("tokenTagName", ItemTag);
        PackageID = keys.Int("packageId", PackageID, unless: -1);
        Level = keys.Int("level", Level);
        if (IsLargest is not null || keys.All.Has("isLargest")) IsLargest = keys.Bool("isLargest", IsLargest == true);
    }
}

/// <summary>
/// The state of the player's vault. Sent with the answer to <see cref="Accounts.CatchUp"/>, since the game may have missed a message.
/// </summary>
public sealed class VaultResult : HttpResult
{
    public VaultData? Vault;

    public override string Name => "PiggyBank";

    protected override void Fields(JsonKeys keys) => Vault = keys.Record(VaultData.KEY, Vault);
}

/// <summary>The names of the decorations that the vault can have during events.</summary>
public static class VaultThemes
{
    public const string WINTER = "winter";
    public const string HARVEST = "harvest";
}

/// <summary>Opens the vault with a key.</summary>
public sealed class BreakPiggyBank : HttpRequest<VaultOpenedData>
{
    /// <summary>
    /// The error code if the player has no key, or the vault is empty. Nothing is taken then. Some servers use the next two codes as well.
    /// </summary>
    public const int REFUSED = 507;

    public int ItemId;

    public override string Path => "piggy-bank/break-piggy-bank";

    protected override void Fields(JsonKeys keys) => ItemId = keys.Int("itemId", ItemId);
}

public sealed class VaultOpenedData : HttpResult
{
    /// <summary>The chips that the player has received, including the extra part for their league.</summary>
    public long ReceivedChips;

    /// <summary>The vault that the player fills from now on.</summary>
    public VaultData Vault = new();

    public override string Name => "BreakPiggyBank";

    protected override void Fields(JsonKeys keys)
    {
        ReceivedChips = keys.Long("chips", ReceivedChips);
        // Some servers send the vault's members beside the chips.
        Vault = keys.All.Has("piggyBankMax") ? keys.Among(Vault) : keys.Record(VaultData.KEY, Vault) ?? new();
    }
}

/// <summary>Sent at a table when a hand has put chips into the vault.</summary>
public sealed class VaultUpdatedData : SocketRecord
{
    public const string COMMAND = "piggy_bank_updated";

    /// <summary>All chips that are in the vault now.</summary>
    public long value;

    /// <summary>
    /// The number of the player's balance when the chips went into the vault; 0 if the server has no such numbers. Opening the vault raises
    /// this number, so a message with a lower number is about the vault that was opened.
    /// </summary>
    public long number;

    protected override void Fields(SocketKeys keys) => (value, number) = (keys.Long("value", value), keys.Long("number", number));
}
