<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- The home's own address, or that of its entrance. -->
  <xsl:variable name="home-address" select="$home/address[string()] | $home[not(string(address))]/addressEstate/address"/>

  <!-- The head of a document: the company at the left, the tenant and the home at the right. -->
  <xsl:template name="header">
    <div class="company">
      <xsl:call-template name="company"/>
      <xsl:call-template name="contract"/>
    </div>
    <div class="tenant">
      <xsl:call-template name="tenants"/>
      <xsl:call-template name="whereabouts"/>
      <xsl:call-template name="lease-dates"/>
      <xsl:call-template name="new-address"/>
      <xsl:call-template name="visit-date"/>
    </div>
    <div class="clear"/>
  </xsl:template>

  <xsl:template name="company">
    <xsl:param name="company" select="$edition/company"/>
    <xsl:if test="string($edition/logo)">
      <!-- An empty alt: a logo that can't be read is left out. -->
      <img class="logo" src="{$edition/logo}" alt="" width="220" height="56"/>
    </xsl:if>
    <div class="group">
      <p class="strong"><xsl:apply-templates select="$company/libelle"/></p>
      <xsl:apply-templates select="$company/address" mode="address"/>
      <p>Tel : <xsl:apply-templates select="$company/phoneNumber"/></p>
      <p>Fax : <xsl:apply-templates select="$company/faxNumber"/></p>
    </div>
  </xsl:template>

  <xsl:template name="contract">
    <xsl:if test="$agreement">
      <p>Contrat : <xsl:apply-templates select="$agreement/number"/></p>
    </xsl:if>
    <p>Logement : <xsl:apply-templates select="$home/libelle"/></p>
    <xsl:call-template name="fact">
      <xsl:with-param name="label" select="'Type de logement :'"/>
      <xsl:with-param name="value" select="$home/detail/houseType/label[string()]"/>
    </xsl:call-template>
    <xsl:call-template name="fact">
      <xsl:with-param name="label" select="'Montant de dépôt de garantie :'"/>
      <xsl:with-param name="value" select="$agreement/lease/depositAmount[string()]"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="tenants">
    <p class="strong"><xsl:call-template name="tenant-name"/></p>
    <div class="strong"><xsl:apply-templates select="$record/newTenantEmail" mode="line"/></div>
    <xsl:for-each select="$agreement/cosigners/cosigner">
      <p><xsl:apply-templates select="tenant" mode="person"/></p>
    </xsl:for-each>
  </xsl:template>

  <xsl:template name="tenant-name">
    <xsl:apply-templates select="$agreement/mainSignatory/tenant" mode="person"/>
    <xsl:if test="not($agreement/mainSignatory/tenant)">
      <xsl:call-template name="words">
        <xsl:with-param name="first" select="$record/firstName"/>
        <xsl:with-param name="second" select="$record/lastName"/>
      </xsl:call-template>
    </xsl:if>
  </xsl:template>

  <xsl:template match="*" mode="person">
    <xsl:call-template name="words">
      <xsl:with-param name="first" select="civility/abbreviation"/>
      <xsl:with-param name="second" select="prenom"/>
      <xsl:with-param name="third" select="nom"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="whereabouts">
    <xsl:param name="floor" select="$home/floorEstate/code"/>
    <xsl:param name="address" select="$home-address"/>
    <div class="group">
      <p>
        <xsl:for-each select="$home/detail/location[string()]">Porte <xsl:apply-templates/><xsl:text> </xsl:text></xsl:for-each>
        <xsl:for-each select="$floor[string()]">
          <xsl:if test="not(starts-with(translate(., 'É', 'E'), 'Etage'))">Etage </xsl:if>
          <xsl:apply-templates/>
        </xsl:for-each>
      </p>
      <xsl:apply-templates select="$home/buildingEstate/libelle" mode="line"/>
      <xsl:apply-templates select="$home/programEstate/libelle" mode="line"/>
      <xsl:apply-templates select="$address" mode="address"/>
    </div>
  </xsl:template>

  <xsl:template match="*" mode="address">
    <xsl:apply-templates select="rue1" mode="line"/>
    <xsl:apply-templates select="rue2" mode="line"/>
    <xsl:apply-templates select="rue3" mode="line"/>
    <p>
      <xsl:call-template name="words">
        <xsl:with-param name="first" select="codePostal"/>
        <xsl:with-param name="second" select="ville"/>
      </xsl:call-template>
    </p>
  </xsl:template>

  <xsl:template name="lease-dates">
    <xsl:if test="$agreement">
      <div class="group">
        <xsl:call-template name="dated-fact">
          <xsl:with-param name="label" select="'Entrée :'"/>
          <xsl:with-param name="value" select="$agreement/lease/startDate"/>
        </xsl:call-template>
        <xsl:call-template name="dated-fact">
          <xsl:with-param name="label" select="'Sortie :'"/>
          <xsl:with-param name="value" select="$agreement/lease/endDate"/>
        </xsl:call-template>
      </div>
    </xsl:if>
  </xsl:template>

  <xsl:template name="new-address">
    <xsl:param name="details" select="$record/newTenantHouseLocation | $record/host | $record/locality"/>
    <xsl:for-each select="$record[type = 'O' or type = 'PO'][concat(newTenantAddress1, newTenantAddress2, newTenantZipCode, newTenantCity)]">
      <div class="group">
        <p class="strong">NOUVELLE ADRESSE</p>
        <xsl:call-template name="fact">
          <xsl:with-param name="label" select="'Porte :'"/>
          <xsl:with-param name="value" select="$details[self::newTenantHouseLocation][string()]"/>
        </xsl:call-template>
        <xsl:call-template name="fact">
          <xsl:with-param name="label" select="'Chez :'"/>
          <xsl:with-param name="value" select="$details[self::host][string()]"/>
        </xsl:call-template>
        <p>
          <xsl:call-template name="words">
            <xsl:with-param name="first" select="newTenantAddressNumber"/>
            <xsl:with-param name="second" select="newTenantAddress1"/>
          </xsl:call-template>
        </p>
        <xsl:apply-templates select="newTenantAddress2" mode="line"/>
        <xsl:apply-templates select="$details[self::locality]" mode="line"/>
        <p>
          <xsl:call-template name="words">
            <xsl:with-param name="first" select="newTenantZipCode"/>
            <xsl:with-param name="second" select="newTenantCity"/>
          </xsl:call-template>
        </p>
      </div>
    </xsl:for-each>
  </xsl:template>

  <xsl:template name="visit-date">
    <p>Date EDL : <xsl:apply-templates select="$edition/visit/visitDate" mode="date"/></p>
  </xsl:template>
</xsl:stylesheet>
